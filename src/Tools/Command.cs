/*
 * Holds the table of developer commands and runs the one that the first argument names. Run
 * answers requests for help from the table alone; otherwise it hands the remaining arguments to
 * the command's Body and returns the Body's number as the exit code. A Body refuses bad input by
 * throwing UsageException, which Run turns into one line on standard error and the code 1, as it
 * does with some failures of files and formats.
 */
namespace Halvik.Tools;

/// <summary>A mistake of the person who typed the command; told in one line, exit code 1.</summary>
public sealed class UsageException(string message) : Exception(message);

/// <summary>A developer command: `./tool NAME ARGUMENTS`. `Usage` tells what does not fit into the list of all.</summary>
public sealed record Command(string Name, string Arguments, string Summary, Func<string[], int> Body, string? Usage = null)
{
    /// <summary>All commands, sorted by name.</summary>
    public static readonly Command[] All =
    [
        new(
            "catalogue",
            "build|list|show|lakes|balance ...",
            "pack the catalogue, or look into it",
            CatalogueCommand.Run,
            CatalogueCommand.Usage
        ),
        new("check", "", "find mistakes in the content", _ => ContentCheck.Run(ContentCheck.All)),
        new("codec", "ascii85|base116 encode|decode [FILE]", "bytes to text and back, from standard input or a file", CodecCommand.Run),
        new("events", "[--service NAME] [--data-dir DIR]", "the game's diary, in order", EventsCommand.Run),
        new("expr", "\"INFIX\" [NAME=VALUE ...]", "the postfix text and the value of an expression", ExprCommand.Run),
        new(
            "fish",
            "cast | bites | places | lures | fights | reels | models ...",
            "what flicks do, when fish bite, how fights end, how models are built",
            FishingCommand.Run,
            FishingCommand.Usage
        ),
        new("plist", "dump FILE | make FILE.json OUT", "read or write a binary property list as JSON", PlistCommand.Run),
        new("progress", "[FILE]", "what a list of catches is worth to a player", ProgressCommand.Run, ProgressCommand.Usage),
        new("random", "java|platform SEED COUNT", "draws of the two seeded generators, one a line", RandomCommand.Run),
        new("reminders", "[--data-dir DIR]", "what the game has scheduled: time, id, title, text", RemindersCommand.Run),
        new(
            "save",
            "new|dump|rewards|profile|award|spend|buy|sync|export|open|restore ...",
            "make, show and change a save game",
            SaveCommand.Run,
            SaveCommand.Usage
        ),
        new(
            "server",
            "[--port PORT] | ask PATH | copies | config ...",
            "run the game's server, ask one, or encode its settings",
            ServerCommand.Run,
            ServerCommand.Usage
        ),
        new(
            "sound",
            "list | render | measure | ...",
            "the game's sounds as files, numbers and pictures",
            SoundCommand.Run,
            SoundCommand.Usage
        ),
        new(
            "store",
            "buy PRODUCT | pending ...",
            "buy from the store, or list its unconfirmed sales",
            StoreCommand.Run,
            StoreCommand.Usage
        ),
        new(
            "teamplay",
            "register|login|tournaments|join|submit|rankings|profile ...",
            "take part in tournaments without a window",
            TeamPlayCommand.Run,
            TeamPlayCommand.Usage
        ),
        new("time", "[--server HOST:PORT]", "print this clock's offset from a time server", TimeCommand.Run),
        new(
            "tournaments",
            "par [--casts N] [--lake ID]",
            "measure what the rivals score, and whether that is fair",
            TournamentsCommand.Run,
            TournamentsCommand.Usage
        ),
        new(
            "vsl",
            "FILE [NAME=VALUE ...] [--frames]",
            "run a program of the statement language, at once or with its waits",
            VslCommand.Run
        ),
    ];

    /// <summary>
    /// Returns the exit code instead of ending the process. Help gives 0; an unknown command gives
    /// 1.
    /// </summary>
    public static int Run(string[] args)
    {
        // Only the first word is tested here and whatever follows it is ignored, so "help save"
        // prints the list of all commands and not the usage of one.
        if (args is [] or ["--help" or "-h" or "help", ..])
        {
            Console.WriteLine("Developer commands: ./tool COMMAND ...\n");
            // Nothing sorts the commands here; they appear in the order of All, so a new one has
            // to be put in its place there.
            foreach (var command in All)
                Console.WriteLine(Desktop.HelpLine.Format($"{command.Name} {command.Arguments}", command.Summary, 46));
            return 0;
        }
        // The name must match exactly, including case. Array.Find gives null when nothing matches,
        // and then the pattern fails.
        if (Array.Find(All, command => command.Name == args[0]) is not { } chosen)
            return Fail($"There is no command \"{args[0]}\"; ./tool --help lists them.");
        // Tested before the Body runs, anywhere among the arguments, so asking "save new --help"
        // creates no save. A command therefore cannot take the word "--help" as a value.
        if (args.Contains("--help"))
        {
            // A command without a Usage gets one built from its row in the table, so Usage is
            // needed only where that row says too little.
            Console.WriteLine(chosen.Usage ?? $"./tool {chosen.Name} {chosen.Arguments}\n    {chosen.Summary}");
            return 0;
        }
        // The exceptions caught below are those whose message is enough for the person at the
        // keyboard. One of another type leaves Run with its stack trace, which keeps errors in the
        // program visible. SourceCatalogue wraps its ContentException in an InvalidDataException,
        // and so mistakes in the content are told in one line too.
        try
        {
            // The Body does not see its own name: "codec ascii85 encode" arrives there as
            // "ascii85" and "encode".
            return chosen.Body(args[1..]);
        }
        catch (Exception e)
            when (e is UsageException or IOException or UnauthorizedAccessException or FormatException or InvalidDataException)
        {
            return Fail(e.Message);
        }
    }

    /// <summary>
    /// Writes to standard error, so that output which is piped on stays free of messages, and
    /// returns 1 so that callers can return its result directly.
    /// </summary>
    static int Fail(string message)
    {
        Console.Error.WriteLine(message);
        return 1;
    }
}
