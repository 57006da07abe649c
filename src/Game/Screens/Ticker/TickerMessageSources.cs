/*
 * Gives a ticker its next message, one per call. A source answers null when it has nothing to say,
 * and MainTickerMessageSource builds on that: first a newly reached level, then the screen's own
 * source, then a fixed text. Sources keep a position, a stack or the last level, so asking moves
 * them on and an unused answer is lost. The mix for a map reads the login state when it is built,
 * not later.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>All messages of the ticker on one screen. It always has a next one.</summary>
public sealed class MainTickerMessageSource(SceneController? owner) : ITickerMessageSource
{
    public const string NoMessagesMessage = "Check here for regular updates";

    readonly SystemTickerMessageSource systemMessages = new();
    /// <summary>
    /// `??` binds tighter than `?:`: without an owner there is no source here, while an owner that
    /// offers none gets the hints of no lake.
    /// </summary>
    readonly ITickerMessageSource? customMessages = owner == null ? null : owner.GetTickerMessages() ?? new HintTickerMessageSource();

    public ITickerMessage NextMessage() => NextMessage(owner?.SaveGame ?? HalvikSaveManager.Instance!.CurrentSaveGame);

    public ITickerMessage NextMessage(SaveGame saveGame) =>
        systemMessages.NextMessage(saveGame) ?? customMessages?.NextMessage(saveGame) ?? new SimpleTickerMessage(NoMessagesMessage);
}

/// <summary>Announces, once, a level that was reached since it was first asked.</summary>
public sealed class SystemTickerMessageSource : ITickerMessageSource
{
    int previousLevel = -1;

    public ITickerMessage? NextMessage(SaveGame saveGame)
    {
        // Both values are read before the field is overwritten. Asked at levels 4, 4 and 6 it
        // answers null, null and a message for 6; level 5 is passed over.
        var (before, level) = (previousLevel, saveGame.GameData.Player.Level);
        previousLevel = level;
        if (before == -1 || before == level)
            return null;
        var title = PrestorCalculator.TitleForLevel(level);
        var article = StringUtil.StartsWithVowel(title) ? "an" : "a";
        return new SimpleTickerMessage(
            $"Welcome to Level {level}! You are now {article} {title} - {PrestorCalculator.RankForLevel(level)}"
        );
    }
}

/// <summary>Goes through a list, and is silent once between two rounds.</summary>
public class StaticTickerMessageSource(params ITickerMessage[] messages) : ITickerMessageSource
{
    readonly ITickerMessage[] messages = [.. messages];
    int next;

    public ITickerMessage? NextMessage(SaveGame saveGame)
    {
        // `next` moves on before the check, so a message that is not valid now waits for the next
        // round. Two valid messages come as first, second, null, first.
        while (next < messages.Length)
            if (messages[next++] is var message && message.IsValid(saveGame))
                return message;
        next = 0;
        return null;
    }
}

public sealed class LoginForScoresTickerMessageSource()
    : StaticTickerMessageSource(new ProfileTickerMessage(GameServices.GetGameServicesLoginPrompt("see recent great catches")));

/// <summary>Draws one of its sources by weight; while the drawn one is silent it draws among the rest.</summary>
public sealed class WeightedRandomTickerMessageSource(params (float Weight, ITickerMessageSource MessageSource)[] sources)
    : ITickerMessageSource
{
    /// <summary>The mix of a lake's map, or without a lake that of the globe.</summary>
    public static WeightedRandomTickerMessageSource ForMap(Lake? lake) =>
        GameServices.IsLoggedIn()
            ? new((8, GreatCatches(lake, social: true)), (4, GreatCatches(lake, social: false)), (2, new HintTickerMessageSource(lake)))
            : new((1, new LoginForScoresTickerMessageSource()), (9, new HintTickerMessageSource(lake)));

    static GreatCatchesTickerMessageSource GreatCatches(Lake? lake, bool social) =>
        lake == null ? new WorldWideGreatCatchesTickerMessageSource(social) : new LakeGreatCatchesTickerMessageSource(lake, social);

    public ITickerMessage? NextMessage(SaveGame saveGame)
    {
        var left = sources.ToList();
        while (left.Count > 0)
        {
            var draw = left.Sum(static entry => entry.Weight) * GlobalRandom.Value;
            var chosen = 0;
            // With weights 8, 4 and 2 and a random value of .7 the draw is 9.8. Less 8 that is
            // 1.8, which lies within 4, so the second is chosen. The last entry is taken untested,
            // which absorbs rounding.
            while (chosen < left.Count - 1 && draw > left[chosen].Weight)
                draw -= left[chosen++].Weight;
            if (left[chosen].MessageSource.NextMessage(saveGame) is { } message)
                return message;
            // Removes from the copy, so a silent source takes part again in the next call. Without
            // this, sources that are all silent would keep the loop running.
            left.RemoveAt(chosen);
        }
        return null;
    }
}

/// <summary>The catalogue's hints of one lake, or those of no lake, in shuffled rounds.</summary>
public sealed class HintTickerMessageSource(Lake? lake = null) : ITickerMessageSource
{
    readonly ITickerMessage[] allMessages = [.. VeveduZoz.Instance.Hints.Where(hint => hint.LakeID == lake?.ID).Select(CreateMessage)];
    Stack<ITickerMessage> currentMessages = [];

    static ITickerMessage CreateMessage(Hint hint)
    {
        ITickerMessage message =
            hint.Action == null ? new SimpleTickerMessage(hint.Description) : new LinkedTickerMessage(hint.Description, hint.Action);
        return hint.MinLevel > 0 || hint.MaxLevel != int.MaxValue
            ? new LevelCappedTickerMessage(message, hint.MinLevel, hint.MaxLevel)
            : message;
    }

    public ITickerMessage? NextMessage(SaveGame saveGame)
    {
        if (currentMessages.Count == 0)
            currentMessages = new(allMessages.ToShuffledList());
        // Hints that do not suit the player's level are dropped until the next shuffle. If nothing
        // else is left in the stack the answer is null, and the next call shuffles anew.
        while (currentMessages.TryPop(out var message))
            if (message.IsValid(saveGame))
                return message;
        return null;
    }
}
