using System.Security.Cryptography;
using System.Text;
using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>
/// The identity of this device, which stands in its data folder: another folder counts as another device, and so does a copy of it.
///
///     device-id       the identity
///     device-place    a digest of the computer and the path at which the folder lay when it was made
/// </summary>
static class DeviceIdentity
{
    /// <summary>Names an installation of Linux. Other systems give each computer a name of its own.</summary>
    const string MachineFile = "/etc/machine-id";

    static string? id;

    static DeviceIdentity() => FreshStart.Add(static () => id = null);

    /// <summary>The device's id, the same at every start, unless the data folder cannot be written.</summary>
    public static string Id => id ??= Read();

    static string Read()
    {
        var made = Guid.NewGuid().ToString();
        try
        {
            var (idFile, placeFile, place) = (DataFolder.File("device-id"), DataFolder.File("device-place"), FindPlace());
            var (known, knownPlace) = (ReadText(idFile), ReadText(placeFile));
            // Older games have written no place.
            var isHere = known != "" && (knownPlace == "" || knownPlace == place);
            if (!isHere)
                SafeFile.Write(idFile, made);
            if (knownPlace != place)
                SafeFile.Write(placeFile, place);
            return isHere ? known : made;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The device's id cannot be kept: {e.Message}");
        }
        return made;
    }

    static string ReadText(string file) => File.Exists(file) ? File.ReadAllText(file) : "";

    static string FindPlace() =>
        Convert.ToHexStringLower(
            SHA256.HashData(Encoding.UTF8.GetBytes($"{Environment.MachineName}\n{ReadText(MachineFile)}\n{DataFolder.Path}"))
        );
}
