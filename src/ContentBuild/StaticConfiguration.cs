using Vantor.Util;

namespace Halvik.Content;

/// <summary>Turns content/staticconfig.json into the property list that the game reads.</summary>
public static class StaticConfiguration
{
    public static byte[] Make(SourceFile source)
    {
        using var plist = new MemoryStream();
        PropertyListWriter.WriteObjectToStream(Json.ParseObject(source.Root.ToJsonString())!, plist);
        return plist.ToArray();
    }
}
