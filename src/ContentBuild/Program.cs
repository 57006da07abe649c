/*
 * Picks one build task by the first argument and passes it the paths that follow. The exit code
 * tells the build how it went: 0 for success, 1 for a mistake in the content, 2 for arguments that
 * fit no task. The invariant culture is set before any task runs, so that numbers are read and
 * written alike on every machine.
 */
using System.Globalization;
using Halvik.Content;
using Halvik.Content.Sound;
using Vantor.Engine;
using Vantor.Engine.Interface.Painting;
using Vantor.Orvane;

// This program is run by the build, once for each kind of content that has changed. It makes the same everywhere.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
try
{
    // Each pattern also fixes the number of arguments, so a missing path ends in the usage text.
    switch (args)
    {
        case ["catalogue", var content, var output]:
            PackCatalogue(content, output);
            return 0;
        case ["art", var svgFolder, var pack]:
            ArtPack.Build(svgFolder, pack);
            return 0;
        case ["icon", var content, var output]:
            // Must be set before the build, which finds its content through this shared path.
            ContentFolder.Path = content;
            ProgramIcon.Build(output);
            return 0;
        case ["lakes", var content, var output]:
            ContentFolder.Path = content;
            LakeBundles.Build(output);
            return 0;
        case ["sounds", var recipes, var output, var synthesisCode]:
            SoundBuild.Run(recipes, output, synthesisCode);
            return 0;
        default:
            Console.Error.WriteLine(
                "HalvikContentBuild catalogue CONTENT OUT | art SVG-FOLDER OUT-FILE | icon CONTENT OUT | lakes CONTENT OUT | sounds RECIPES OUT SYNTHESIS-CODE"
            );
            return 2;
    }
}
catch (Exception e) when (e is ContentException or InvalidDataException or FormatException)
{
    // Only the message is printed, since a ContentException already begins with its file and line.
    // Other kinds of exception are not caught.
    Console.Error.WriteLine(e.Message);
    return 1;
}

static void PackCatalogue(string content, string output)
{
    ContentFolder.Path = content;
    Directory.CreateDirectory(output);
    using var key = SigningKey.Find();
    // The catalogue and settings are made before any file is written, so a mistake in them leaves
    // the earlier output as it was. The key that signs here is the one whose public half is
    // written below.
    var catalogue = CataloguePacker.Pack(CatalogueSources.Merge(content), key);
    var settings = StaticConfiguration.Make(new SourceFile(Path.Combine(content, "staticconfig.json")));
    File.WriteAllBytes(Path.Combine(output, "catalogue.key"), key.ExportSubjectPublicKeyInfo());
    File.WriteAllBytes(Path.Combine(output, "staticconfig.plist"), settings);
    File.WriteAllBytes(
        Path.Combine(output, AppConfig.DefaultFileName),
        AppConfig.WriteDefaultFile(AppConfig.EncodeFile(AppConfig.ShippedSource))
    );
    File.WriteAllBytes(Path.Combine(output, "veveduzoz.json.gz"), catalogue);
}
