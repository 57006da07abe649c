/*
 * Converts fish weights to whole-number scores and back, and packs the lure, the line and a
 * running number into a score's tag. ToRaw writes the tag as text, and the constructors that take
 * raw data turn text or a number back into items. Items are stored as positions in the inventory
 * catalogue, so a tag can be read correctly only while that order stays the same.
 */
using System.Globalization;
using Vantor.Config;

namespace Halvik;

public static class GameLeaderboards
{
    public enum LeaderboardType
    {
        TournamentPoints,
        FishCount,
        FishWeight,
    }

    /// <summary>The score for a pound on boards for weight.</summary>
    const float ScorePerPound = 10_000;

    public static float GetScoreAsWeightInPounds(long score) => score / ScorePerPound;

    /// <summary>
    /// Rounds to a ten-thousandth of a pound: 2.5 pounds gives 25,000, which
    /// GetScoreAsWeightInPounds turns back into 2.5.
    /// </summary>
    public static long GetWeightAsScore(float pounds) => (long)MathF.Round(pounds * ScorePerPound);

    /// <summary>The tag of a submitted score: what the player fished with, and a running number that tells own scores apart.</summary>
    public sealed record ScoreMetadata
    {
        const int CurrentVersion = 0;
        /// <summary>
        /// The length of the shortest text that ToRaw writes, such as "00~0~0~0".
        /// </summary>
        const int ShortestText = 8;
        /// <summary>
        /// Keeps nine bits, as many as the numeric form has for the index; 512 becomes 0.
        /// </summary>
        const int IndexMask = 511;

        public int Version { get; }
        public Lure? Lure { get; }
        public FishingLine? Line { get; }
        public int ScoreIndex { get; }

        public ScoreMetadata(Lure? lure, FishingLine? line, int scoreIndex) =>
            (Lure, Line, ScoreIndex) = (lure, line, scoreIndex & IndexMask);

        /// <summary>
        /// Text that is too short, of another version or with fewer than three fields leaves the
        /// items null and the index 0. "00~3~1~17" gives the items at positions 3 and 1, and index
        /// 17.
        /// </summary>
        public ScoreMetadata(string? raw)
        {
            if (
                raw is not { Length: >= ShortestText }
                || Number(raw[..2]) != CurrentVersion
                || raw.Split('~') is not [_, var lure, var line, .. var rest]
            )
                return;
            (Lure, Line) = (ItemAt<Lure>(Number(lure)), ItemAt<FishingLine>(Number(line)));
            ScoreIndex = rest is [var index, ..] ? Number(index) ?? 0 : 0;
        }

        /// <summary>Reads a tag that a platform has returned as a number.</summary>
        public ScoreMetadata(ulong raw)
        {
            // From the top, the number holds 2 bits of version, 8 of lure, 5 of line and 9 of
            // index; the lowest 40 bits are not read.
            Version = (int)(raw >> 62);
            if (Version != CurrentVersion)
                return;
            (Lure, Line) = (ItemAt<Lure>((int)(raw >> 54) & 0xFF), ItemAt<FishingLine>((int)(raw >> 49) & 0x1F));
            ScoreIndex = (int)(raw >> 40) & IndexMask;
        }

        public string ToRaw() =>
            string.Create(CultureInfo.InvariantCulture, $"{CurrentVersion:D2}~{IndexOf(Lure)}~{IndexOf(Line)}~{ScoreIndex}");

        static int? Number(string text) =>
            int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

        /// <summary>
        /// Gives -1 for null and for an item that the catalogue does not list; ItemAt turns that
        /// back into null.
        /// </summary>
        static int IndexOf<T>(T? item)
            where T : class, IInventoryItem => item == null ? -1 : Array.IndexOf(VeveduZoz.Instance.Inventory.GetItems<T>(), item);

        static T? ItemAt<T>(int? index)
            where T : class, IInventoryItem =>
            index is >= 0 and var at ? VeveduZoz.Instance.Inventory.GetItems<T>().ElementAtOrDefault(at) : null;
    }
}
