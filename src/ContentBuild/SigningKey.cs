using System.Security.Cryptography;

namespace Halvik.Content;

/// <summary>The key pair that signs catalogues. It lives in the settings folder of whoever builds, never in the repository.</summary>
public static class SigningKey
{
    /// <summary>The environment variable that names another file for the key, as on a release machine.</summary>
    const string FileVariable = "HALVIK_SIGNING_KEY";

    public static RSA Find()
    {
        if (Environment.GetEnvironmentVariable(FileVariable) is { Length: > 0 } chosen)
            return ReadChosen(chosen);
        if (DefaultPath is not { } path)
            return RSA.Create(2048);
        try
        {
            if (!File.Exists(path))
                Make(path);
            return Read(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The public half goes into the same build, so a key for one build is enough to run it.
            Console.WriteLine($"The signing key cannot be kept in {path} ({e.Message}); this build has one of its own.");
            return RSA.Create(2048);
        }
    }

    /// <summary>Reads the key of the named file. It is never made anew, because released games refuse what another key signs.</summary>
    static RSA ReadChosen(string path)
    {
        try
        {
            return Read(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or CryptographicException)
        {
            throw new InvalidDataException($"error: {FileVariable} names {path}, where no key can be read: {e.Message}");
        }
    }

    static RSA Read(string path)
    {
        var key = RSA.Create();
        key.ImportFromPem(File.ReadAllText(path));
        return key;
    }

    static string? DefaultPath =>
        Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify)
            is { Length: > 0 } settings
            ? Path.Combine(settings, "HalvikSigning", "catalogue.pem")
            : null;

    /// <summary>Makes the key. Several builds may start at once on a fresh machine; all use the first file that is in place.</summary>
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
