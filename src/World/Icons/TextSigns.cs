/*
 * Fills the engine's `TextIcons` table with the game's icons, each under a name and mostly with
 * one or more characters that stand for it in texts. `Register` does it all in one pass and keeps
 * no state of its own.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Signs in texts that the fonts lack: they show the game's icons.</summary>
public static class TextSigns
{
    public static void Register()
    {
        TextIcons.Set("silver", Icons.Silver, "¢", "💰");
        // Has no character, just the name.
        TextIcons.Set("pearls", Icons.Pearls);
        // An ordinary character, unlike the emoji, as is the backtick for points: look through the
        // texts before changing either.
        TextIcons.Set("reputation", Icons.Reputation, "~");
        TextIcons.Set("points", Icons.TournamentPoints, "`");
        TextIcons.Set("fishing", Icons.Rod, "🎣");
        TextIcons.Set("fish", Icons.Fish, "🐟", "🐠");
        TextIcons.Set("shark", Icons.Shark, "🦈");
        TextIcons.Set("smile", Icons.Smile, "😊", "🙂", "😀");
        TextIcons.Set("kiss", Icons.Kiss, "💋");
        TextIcons.Set("trophy", Icons.Trophy, "🏆");
        TextIcons.Set("sun", Icons.Sun, "☀");
        TextIcons.Set("news", Icons.News, "📰");
        TextIcons.Set("clock", Icons.Clock, "⏱");
        TextIcons.Set("star", Icons.Star, "★", "⭐");
        TextIcons.Set("check", Icons.Check, "✓", "✔");
        TextIcons.Set("up", Icons.ArrowUp, "▲");
        TextIcons.Set("down", Icons.ArrowDown, "▼");
        TextIcons.Set("warning", Icons.Warning, "⚠");
    }
}
