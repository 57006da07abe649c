using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// A list that the server hands out as JSON and a file keeps. A download replaces it whole; what is known of an item moves over
/// by its id. A failure changes nothing. Main thread only.
/// </summary>
public abstract class ContentListDownloader<TContent>
    where TContent : ContentListItem
{
    string? savedText;

    public List<TContent> ContentList { get; private set; } = [];

    /// <summary>Makes an item from its JSON. Null leaves the entry out; with an error that is logged.</summary>
    protected abstract TContent? GenerateContent(ObjectDictionary? obj, out string? error);
    protected abstract string GetContentRequestURL();

    /// <summary>The key of the list, in the reply and in the file.</summary>
    protected abstract string GetContentTag();
    protected abstract string GetContentPath();

    /// <summary>Writes keys and values that go before the usual ones.</summary>
    protected virtual void WriteCustomRequestParameters(ExtendedDataOutputStream stream) { }

    protected virtual void WriteCustomJSONData(ObjectDictionary obj) { }

    protected virtual void DownloadCanceled(string error) { }

    protected virtual void ContentLoadComplete(ObjectDictionary obj, bool downloaded, bool retry) { }

    public IEnumerator DoDownload(float timeout)
    {
        var body = OrvaneWire.WriteRequest(output =>
        {
            WriteCustomRequestParameters(output);
            RequestParameters.Instance.WriteParametersToStream(output, RequestType.ContentList);
        });
        using var request = new NetworkRequest(GetContentRequestURL(), body) { Timeout = float.IsFinite(timeout) ? (int)timeout : 0 };
        yield return request.Send();
        // To play without a network is no fault, and only a warning.
        if (request.Error != "")
            Fail(LogLevel.Warning, "Failed to request content list: " + request.Error);
        else if (Json.ParseObject(request.Text) is not { } reply)
            Fail(LogLevel.Error, "Invalid response while requesting content list");
        else if (reply.ContainsKey("error"))
            Fail(LogLevel.Error, "Error requesting content list: " + reply["error"]);
        else if (reply.GetValueOrDefault(GetContentTag()) is not List<object?> items)
            Fail(LogLevel.Error, "Response did not contain content list");
        else
        {
            MergeContent(GenerateContentList(items));
            SaveContentList();
            ContentLoadComplete(reply, downloaded: true, reply.Get("retry", false));
        }
    }

    void Fail(LogLevel level, string message)
    {
        EngineLog.Write(level, message);
        DownloadCanceled(message);
    }

    public List<TContent> GenerateContentList(List<object?>? array)
    {
        var list = new List<TContent>();
        foreach (var element in array ?? [])
        {
            var item = GenerateContent(element as ObjectDictionary, out var error);
            if (!string.IsNullOrEmpty(error))
                EngineLog.Write(LogLevel.Error, "Error parsing conditional content: " + error);
            else if (item != null)
                list.Add(item);
        }
        return typeof(TContent).IsAssignableTo(typeof(IComparable<TContent>)) ? [.. list.Order()] : list;
    }

    /// <summary>Replaces the list. The bundles of items that are no longer on it are deleted.</summary>
    public void MergeContent(List<TContent> newContent)
    {
        var bundles = RemoteBundleManager.Instance;
        foreach (var token in TokensOf(ContentList).Except(TokensOf(newContent)).ToArray())
            bundles.Delete(token, unloadAllLoadedObjects: false);
        var known = ContentList.DistinctBy(static item => item.ID).ToDictionary(static item => item.ID);
        foreach (var item in newContent)
        {
            if (!known.TryGetValue(item.ID, out var old))
                continue;
            if (old.RCI == item.RCI)
                bundles.Use(item.RCI);
            item.MergeWith(old);
        }
        ContentList = newContent;

        IEnumerable<RemoteContentToken> TokensOf(List<TContent> items) =>
            items.Select(item => bundles.GetTokenForContent(item.RCI)).OfType<RemoteContentToken>();
    }

    /// <summary>Writes the list if it has changed.</summary>
    public void SaveContentList()
    {
        var json = new ObjectDictionary { [GetContentTag()] = ContentList.ConvertAll(static object? (item) => item.ToJSON()) };
        WriteCustomJSONData(json);
        var text = json.ToJson();
        if (text == savedText)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(GetContentPath())!);
            SafeFile.Write(GetContentPath(), text);
            savedText = text;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The content list cannot be kept: {e.Message}");
        }
    }

    public void LoadContentListFromDisk()
    {
        if (!File.Exists(GetContentPath()))
            return;
        try
        {
            savedText = File.ReadAllText(GetContentPath());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The content list cannot be read: {e.Message}");
        }
        var json = Json.ParseObject(savedText ?? "{}") ?? [];
        if (json.GetValueOrDefault(GetContentTag()) is List<object?> items)
            ContentList = GenerateContentList(items);
        ContentLoadComplete(json, downloaded: false, retry: false);
    }
}
