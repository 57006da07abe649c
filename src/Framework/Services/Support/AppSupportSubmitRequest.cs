namespace Vantor.Support;

public sealed class AppSupportRequestException(string message, Exception? cause) : Exception(message, cause);

/// <summary>A player's message to support, and what goes with it.</summary>
public sealed class AppSupportSubmitRequest(string email)
{
    readonly List<string> attachmentFilePaths = [];

    public string Email => email;
    public string? Name { get; init; }
    public string Game { get; init; } = "";
    public string AppVersion { get; init; } = "";
    public string Device { get; init; } = "";
    public string OsVersion { get; init; } = "";
    public string Subject { get; init; } = "";
    public string Message { get; init; } = "";
    public string? OrvaneID { get; init; }
    public string? DeviceID { get; init; }
    public string? AdID { get; init; }
    public IReadOnlyList<string> AttachmentFiles => attachmentFilePaths;

    /// <summary>Attaches a file. The service knows files by their names, so a second one of the same name is left out.</summary>
    public void AddAttachmentFile(string pathToFile)
    {
        if (Path.GetFileName(pathToFile) is { Length: > 0 } name && GetAttachmentFile(name) == null)
            attachmentFilePaths.Add(pathToFile);
    }

    public string? GetAttachmentFile(string attachmentName) => attachmentFilePaths.Find(path => Path.GetFileName(path) == attachmentName);
}
