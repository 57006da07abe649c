namespace Vantor.Engine;

/// <summary>Every line of this run's log, in the data folder. The log of the run before is kept beside it.</summary>
public sealed class LogFile : IDisposable
{
    readonly StreamWriter writer;

    public static string Path => DataFolder.File("log.txt");

    public LogFile()
    {
        if (File.Exists(Path))
            File.Move(Path, DataFolder.File("log-before.txt"), overwrite: true);
        writer = new(new FileStream(Path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0)) { AutoFlush = true };
        EngineLog.LineLoggedOnAnyThread += Write;
        AppDomain.CurrentDomain.UnhandledException += WriteCrash;
    }

    public void Dispose()
    {
        EngineLog.LineLoggedOnAnyThread -= Write;
        AppDomain.CurrentDomain.UnhandledException -= WriteCrash;
        lock (writer)
            writer.BaseStream.Dispose();
    }

    void WriteCrash(object sender, UnhandledExceptionEventArgs crash) => Write(new($"{crash.ExceptionObject}", "", LogLevel.Exception));

    void Write(LogLine line)
    {
        lock (writer)
            try
            {
                writer.WriteLine($"{Clock.MachineNow.ToLocalTime():HH:mm:ss.fff} {line.Level}: {line.Text}");
                if (line.StackTrace != "")
                    writer.WriteLine(line.StackTrace);
            }
            catch (Exception e) when (e is IOException or ObjectDisposedException)
            {
                // When the disk is full, the log ends and the game goes on.
            }
    }
}
