/*
 * Turns a property list file into JSON text and back, leaving the conversion itself to PlistJson.
 * Making a list builds the whole output in memory before SafeFile.Write is called, so JSON that
 * fails to parse leaves the target as it was.
 */
using System.Text;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tools;

static class PlistCommand
{
    public static int Run(string[] args)
    {
        switch (args)
        {
            case ["dump", var file]:
                var data = StandardStreams.Read(file);
                StandardStreams.WriteText(PlistJson.ToJson(new PropertyList(data, 0, data.Length).RootObject));
                return 0;
            case ["make", var file, var target]:
                var root = PlistJson.Parse(Encoding.UTF8.GetString(StandardStreams.Read(file)));
                var output = new MemoryStream();
                PropertyListWriter.WriteObjectToStream(root, output);
                SafeFile.Write(target, output.ToArray());
                return 0;
            default:
                throw new UsageException("Usage: ./tool plist dump FILE, or ./tool plist make FILE.json OUT");
        }
    }
}
