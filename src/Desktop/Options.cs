using System.Globalization;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>What the program was started with. The options of the window and the run stand here; each stand-in brings its own.</summary>
public sealed class Options
{
    public static readonly Option<string?> DataFolder = Option.Text(
        "--data-dir",
        "DIR",
        "keep preferences, saves and caches in this folder and nowhere else"
    );
    /// <summary>
    /// The type is nullable so that a missing option, which reads as null, differs from a typed 0.
    /// </summary>
    public static readonly Option<int?> Seed = new("--seed", "N", "seed all shared random generators", static text => ParseNumber(text));
    public static readonly Option<DateTime?> Now = new(
        "--now",
        "DATE",
        "the date and time the game starts at, as 2026-12-26T14:00",
        static text => ParseDate(text)
    );
    public static readonly Option<bool> Stepped = Option.Switch(
        "--step",
        "compute fixed 1/60 s steps as fast as possible and draw only what a picture needs"
    );
    public static readonly Option<(int Width, int Height)> Size = new(
        "--size",
        "WxH",
        "size of the window, as 1280x720, held between 640x360 and 7680x4320; F11 fills the screen",
        ParseSize,
        (1280, 720)
    );
    public static readonly Option<string?> Open = Option.Text("--open", "NAME", "open a scene, dialog or showroom alone");
    public static readonly Option<string?> Script = Option.Text("--script", "FILE", "play the steps in this file like a hand, then end");
    public static readonly Option<string?> Pictures = Option.Text(
        "--pictures",
        "DIR",
        "where the pictures of a script go; with ./play into artifacts/pictures"
    );
    public static readonly Option<bool> Measures = Option.Switch(
        "--benchmark",
        "measure the loading and the frames of what is opened (a lake with the gear's card and while aiming), print the result and end; with a script, name its longest frames and what took the time"
    );

    /// <summary>Whether pictures are drawn finely; null leaves it to the machine.</summary>
    public static readonly Option<bool?> IsFine = new(
        "--quality",
        "plain|fine",
        "draw as for a machine without a graphics card or with one",
        static text =>
            text switch
            {
                "fine" => true,
                "plain" => false,
                _ => throw new FormatException(),
            }
    );
    public static readonly Option<string?> TimeServer = new(
        "--time-server",
        "HOST:PORT",
        "ask this server for the time",
        static text => RemoteSNTPServer.Parse(text).ToString()
    );
    public static readonly Option<bool> Verbose = Option.Switch(
        "--verbose",
        "print the whole log, which is also in the data folder's log.txt, and not only warnings and errors"
    );
    public static readonly Option<bool> WantsHelp = Option.Switch("--help", "show this list");

    /// <summary>
    /// The keys are the declared option objects themselves, compared by reference and not by name.
    /// </summary>
    readonly Dictionary<Option, object?> given = [];
    readonly List<string> words = [];

    /// <summary>What was typed beside the options, in its order.</summary>
    public IReadOnlyList<string> Words => words;

    /// <summary>A link that launched the game, such as mvhalvik://codes?WELCOME.</summary>
    public string? LaunchLink { get; set; }

    static IEnumerable<Option> Known =>
        [
            DataFolder,
            Seed,
            Now,
            Stepped,
            Size,
            Open,
            Script,
            Pictures,
            Measures,
            IsFine,
            TimeServer,
            Verbose,
            .. OutsideWorld.Options,
            WantsHelp,
        ];

    public static string Help =>
        "Halvik Fishing: ./play [options] [mvhalvik://link]\n\n"
        + string.Join('\n', Known.Select(option => HelpLine.Format($"{option.Name} {option.ValueName}", option.Help, 32)));

    /// <summary>
    /// The cast holds because both writers, `With` and `WithText`, store what belongs to the
    /// option's own type. A stored null counts as given and wins over the usual value.
    /// </summary>
    public T Get<T>(Option<T> option) => given.TryGetValue(option, out var value) ? (T)value! : option.Usual;

    /// <summary>
    /// Changes this object, not a copy, and returns it so that calls can be chained.
    /// </summary>
    public Options With<T>(Option<T> option, T value)
    {
        given[option] = value;
        return this;
    }

    /// <summary>These options, as if one more had been typed with this text.</summary>
    public Options WithText(Option option, string text)
    {
        try
        {
            // A number too large for an int, as in `--seed 99999999999`, overflows here and gets
            // the same message as a text that is no number.
            given[option] = option.Parse(text);
            return this;
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            throw new FormatException(
                $"{option.Name} cannot be \"{text}\". It takes {option.ValueName}{(option.Help == "" ? "" : $": {option.Help}")}."
            );
        }
    }

    /// <summary>Reads the command line of the game.</summary>
    public static Options Parse(string[] args)
    {
        var options = Parse(args, Known);
        // Any word without "://" ends the start with an error; of several links the last one
        // stays.
        foreach (var word in options.words)
            options.LaunchLink = word.Contains("://")
                ? word
                : throw new FormatException($"There is no option \"{word}\"; --help lists them.");
        return options;
    }

    /// <summary>Reads the command line of a program that knows only these options. Other words are kept as `Words`.</summary>
    public static Options Parse(string[] args, IEnumerable<Option> known)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i++)
        {
            var (name, joined) = args[i].Split('=', 2) is [var left, var right] && left.StartsWith("--") ? (left, right) : (args[i], null);
            if (known.FirstOrDefault(option => option.Name == name) is { } option)
            {
                // Without a joined value the next argument is used up, whatever it looks like, so
                // `--seed -5` works. At the end of the line there is none, and the null leads to
                // the error below. A switch takes nothing.
                var text = option.ValueName == null ? null : joined ?? args.ElementAtOrDefault(++i);
                if (option.ValueName != null && string.IsNullOrWhiteSpace(text))
                    throw new FormatException($"{name} needs {option.ValueName}.");
                // An option typed twice keeps its last value.
                options.WithText(option, text ?? "");
            }
            else if (name.StartsWith("--"))
            {
                // The hint appears only where `--help` is itself among the known options.
                throw new FormatException($"There is no option \"{name}\"{(known.Contains(WantsHelp) ? "; --help lists them" : "")}.");
            }
            else
            {
                options.words.Add(args[i]);
            }
        }
        return options;
    }

    static int ParseNumber(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// A text without a zone is read as local time and returned as UTC: 14:00 typed one hour east
    /// of UTC gives 13:00.
    /// </summary>
    static DateTime ParseDate(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal);

    static (int, int) ParseSize(string text) =>
        text.Split('x') is [var width, var height] ? (ParseNumber(width), ParseNumber(height)) : throw new FormatException();
}
