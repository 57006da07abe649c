using System.Security.Cryptography;

namespace Halvik.Content;

/// The key pair that signs catalogues. It lives in the settings folder of whoever builds, never in the repository.
public static class SigningKey
{
    /// Names another file, for a release machine.
    const string FileVariable = "HALVIK_SIGNING_KEY";

    public static RSA Find()
    {
        var path = Environment.GetEnvironmentVariable(FileVariable) is { Length: > 0 } chosen ? chosen : DefaultPath;
        if (path == null)
            return RSA.Create(2048);
        try
        {
            if (!File.Exists(path))
                Make(path);
            var key = RSA.Create();
            key.ImportFromPem(File.ReadAllText(path));
            return key;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The public half goes into the same build, so a key for one build is enough to run it.
            Console.WriteLine($"The signing key cannot be kept in {path} ({e.Message}); this build has one of its own.");
            return RSA.Create(2048);
        }
    }

    static string? DefaultPath =>
        Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify)
            is { Length: > 0 } settings
            ? Path.Combine(settings, "HalvikSigning", "catalogue.pem")
            : null;

    /// Several builds may start at once on a fresh machine: the first file in place is the one that all use.
    static void Make(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var own = $"{path}.{Environment.ProcessId}";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var writer = new StreamWriter(own, options))
        using (var key = RSA.Create(2048))
            writer.Write(key.ExportPkcs8PrivateKeyPem());
        try
        {
            File.Move(own, path, overwrite: false);
        }
        catch (IOException) when (File.Exists(path))
        {
            File.Delete(own);
        }
    }
}
