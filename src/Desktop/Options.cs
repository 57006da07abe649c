using System.Globalization;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Desktop;

/// What the program was started with.
public sealed class Options
{
    public string? DataFolder { get; private set; }
    public int? Seed { get; private set; }
    public DateTime? Now { get; private set; }
    public bool Stepped { get; private set; }
    public (int Width, int Height) Size { get; private set; } = (1280, 720);
    public string? Open { get; private set; }
    public string? Script { get; private set; }
    public bool Measures { get; private set; }

    /// Null leaves it to the machine.
    public bool? IsFine { get; private set; }
    public bool IsTestDevice { get; private set; }
    public string? TimeServer { get; private set; }
    public string? CloudFolder { get; private set; }
    public IncentivizedAdResult Ads { get; private set; } = IncentivizedAdResult.Completed;

    /// What the notification that the player answered is about.
    public string? Notification { get; private set; }
    public bool WantsHelp { get; private set; }

    /// A link that launched the game, such as mvhalvik://codes?WELCOME.
    public string? LaunchLink { get; private set; }

    sealed record Option(string Name, string? Value, string Help, Action<Options, string> Set);

    static readonly Option[] Known =
    [
        new("--data-dir", "DIR", "keep preferences, saves and caches in this folder and nowhere else", (o, v) => o.DataFolder = v),
        new("--seed", "N", "seed all shared random generators", (o, v) => o.Seed = int.Parse(v, CultureInfo.InvariantCulture)),
        new("--now", "DATE", "the date and time the game starts at, as 2026-12-26T14:00", (o, v) => o.Now = DateTime.Parse(v, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal)),
        new("--step", null, "compute fixed 1/60 s steps as fast as possible and draw only what a picture needs", (o, _) => o.Stepped = true),
        new("--size", "WxH", "size of the window, as 1280x720", (o, v) => o.Size = ParseSize(v)),
        new("--open", "NAME", "open a scene, dialog or showroom alone", (o, v) => o.Open = v),
        new("--script", "FILE", "play the steps in this file like a hand, then end", (o, v) => o.Script = v),
        new("--benchmark", null, "measure the loading and the frames of what is opened, print the result and end", (o, _) => o.Measures = true),
        new("--quality", "plain|fine", "draw as for a machine without a graphics card or with one", (o, v) => o.IsFine = v == "fine" || (v == "plain" ? false : throw new FormatException())),
        new("--time-server", "HOST:PORT", "ask this server for the time", (o, v) => o.TimeServer = RemoteSNTPServer.Parse(v).ToString()),
        new("--cloud", "DIR", "a folder that stands for the cloud; several data folders can share it", (o, v) => o.CloudFolder = v),
        new("--ads", "ANSWER", "how advertisements end: ok (the usual), nofill or cancel", (o, v) => o.Ads = LocalAds.Parse(v)),
        new("--notification", "ID", "start as if the player had answered this notification", (o, v) => o.Notification = v),
        new("--test-device", null, "switch on what only test devices may use", (o, _) => o.IsTestDevice = true),
        new("--help", null, "show this list", (o, _) => o.WantsHelp = true),
    ];

    public static string Help =>
        "Halvik Fishing: ./play [options] [mvhalvik://link]\n\n" +
        string.Join('\n', Known.Select(option => $"  {option.Name + " " + option.Value,-24} {option.Help}"));

    public static Options Parse(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i++)
        {
            var (name, joined) = args[i].Split('=', 2) is [var left, var right] && left.StartsWith("--") ? (left, right) : (args[i], null);
            if (Array.Find(Known, option => option.Name == name) is { } known)
            {
                var value = known.Value == null ? "" : joined ?? (++i < args.Length ? args[i] : throw new FormatException($"{name} needs {known.Value}."));
                try
                {
                    known.Set(options, value);
                }
                catch (Exception e) when (e is FormatException or OverflowException)
                {
                    throw new FormatException($"{name} cannot be \"{value}\".");
                }
            }
            else if (args[i].Contains("://"))
            {
                options.LaunchLink = args[i];
            }
            else
            {
                throw new FormatException($"There is no option \"{args[i]}\"; --help lists them.");
            }
        }
        return options;
    }

    static (int, int) ParseSize(string text) =>
        text.Split('x') is [var width, var height] ? (int.Parse(width, CultureInfo.InvariantCulture), int.Parse(height, CultureInfo.InvariantCulture)) : throw new FormatException();
}
