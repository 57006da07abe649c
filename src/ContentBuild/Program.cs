using Halvik.Content;
using Vantor.Engine.Interface.Painting;

// The drawn art, made anew when an SVG file has changed.
if (args is ["art", var svgFolder, var pack])
{
    try
    {
        ArtPack.Build(svgFolder, pack);
        return 0;
    }
    catch (InvalidDataException e)
    {
        Console.Error.WriteLine(e.Message);
        return 1;
    }
}

// Run by the build with the content folder and the folder for what comes out.
if (args is not [var content, var output])
{
    Console.Error.WriteLine("HalvikContentBuild CONTENT-FOLDER OUTPUT-FOLDER");
    return 2;
}
try
{
    Directory.CreateDirectory(output);
    using var key = SigningKey.Find();
    var catalogue = CataloguePacker.Pack(CatalogueSources.Merge(content), key);
    var settings = StaticConfiguration.Make(new SourceFile(Path.Combine(content, "staticconfig.json")));
    File.WriteAllBytes(Path.Combine(output, "catalogue.key"), key.ExportSubjectPublicKeyInfo());
    File.WriteAllBytes(Path.Combine(output, "staticconfig.plist"), settings);
    File.WriteAllBytes(Path.Combine(output, "veveduzoz.json.gz"), catalogue);
    return 0;
}
catch (ContentException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
