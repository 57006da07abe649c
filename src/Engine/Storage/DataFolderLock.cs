namespace Vantor.Engine;

/// <summary>
/// One program at a time writes what the data folder keeps. The system gives the lock up when its holder ends, however it ends.
/// </summary>
public static class DataFolderLock
{
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(15);
    static FileStream? held;

    static DataFolderLock() => FreshStart.Add(Release);

    public static string FilePath => DataFolder.File("lock");

    /// <summary>What to tell the person for whom `Take` has waited in vain.</summary>
    public static string InUseMessage =>
        $"The data folder {DataFolder.Path} is in use by the game or another command. Close that and try again.";

    /// <summary>Waits for some seconds, or until `giveUp` says so. False when somebody else still holds the lock.</summary>
    public static bool Take(Func<bool>? giveUp = null)
    {
        for (var until = Clock.MachineNow + LongestWait; !TryTake(); Thread.Sleep(25))
            if (Clock.MachineNow > until || giveUp?.Invoke() == true)
                return false;
        return true;
    }

    /// <summary>Takes the lock if it is free. Also true where no lock can be made, since nobody can write there.</summary>
    public static bool TryTake()
    {
        if (held?.Name == FilePath)
            return true;
        Release();
        try
        {
            held = new(FilePath, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
            return true;
        }
        catch (IOException) when (File.Exists(FilePath))
        {
            return false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return true;
        }
    }

    static void Release()
    {
        held?.Dispose();
        held = null;
    }
}
