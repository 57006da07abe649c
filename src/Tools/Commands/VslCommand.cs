/*
 * Runs a script file against variables taken from NAME=VALUE words, either in one go or, with the
 * frames flag, as a coroutine that advances the world frame by frame. Whichever way it ends, the
 * variables are printed last with the values they had reached. Script failures are turned into
 * usage errors.
 */
using System.Collections;
using System.Globalization;
using Vantor.Engine;
using Vantor.Util;
using Vantor.Util.VSL.Parser;

namespace Halvik.Tools;

/// <summary>Runs a program of the statement language and prints its variables.</summary>
static class VslCommand
{
    const string Frames = "--frames";
    /// <summary>
    /// The limits are 600 × 60 = 36000 frames, or ten minutes of game time, and 1000 waits.
    /// </summary>
    const int FramesPerSecond = 60,
        MostFrames = 600 * FramesPerSecond,
        MostWaits = 1000;

    public static int Run(string[] args)
    {
        // The flag may stand anywhere, as it is filtered out first. The first word left is the
        // file and the rest are settings.
        if (args.Where(static word => word != Frames).ToArray() is not [var file, .. var settings])
            throw new UsageException($"Usage: ./tool vsl FILE [NAME=VALUE ...] [{Frames}]");
        RuleVocabulary.Register();
        var context = ExprCommand.ReadContext(settings);
        try
        {
            var program = new VSLProgram(File.ReadAllText(file));
            if (args.Contains(Frames))
                Step(program.CoroutineProgram(context), context);
            else
                program.RunProgram(context);
            return 0;
        }
        catch (Exception e) when (e is StatementParserException or TimeoutException or InvalidOperationException or InvalidCastException)
        {
            throw new UsageException(e.Message);
        }
        finally
        {
            foreach (var variable in Variables(context))
                Console.WriteLine(variable);
        }
    }

    /// <summary>Prints a line at each wait.</summary>
    static void Step(IEnumerator routine, EvaluatorVariables context)
    {
        // The frame count runs on across waits, so a line shows the frames since the start and not
        // since the last wait.
        for (var (frame, waits) = (0, 0); routine.MoveNext(); waits++)
        {
            Console.WriteLine($"frame {frame}: {string.Join(", ", Variables(context))}");
            var isOver = false;
            // The yielded object is passed on to the engine's own coroutine runner, which decides
            // when the wait is over; the callback then ends the inner loop.
            ThreadingUtil.Instance.RunLater(WaitFor(routine.Current, () => isOver = true));
            for (; !isOver; frame++)
            {
                // A script that never finishes would otherwise hang the tool. The first wait has
                // number 0, so the 1001st is the one refused.
                if (frame >= MostFrames || waits >= MostWaits)
                    throw new TimeoutException($"The program is still running after {frame} frames and {waits} waits.");
                World.Step(1f / FramesPerSecond);
            }
        }
    }

    static IEnumerator WaitFor(object? wait, Action over)
    {
        yield return wait;
        over();
    }

    /// <summary>
    /// Ordinal order and the invariant culture keep the output the same on every machine, so that
    /// two runs can be compared.
    /// </summary>
    static IEnumerable<string> Variables(EvaluatorVariables context) =>
        context
            .Select(static variable => variable.Key)
            .Order(StringComparer.Ordinal)
            .Select(name => string.Create(CultureInfo.InvariantCulture, $"{name} = {context[name]}"));
}
