using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// What the player chose last and how they like their game. A new setting is one field here, marked `Optional`, with its default.
/// The only store of which tutorials were seen.
/// </summary>
public sealed class PreferencesData
{
    public enum SceneType
    {
        None,
        LakeMap,
        Location,
    }

    public const int TutorialSetLength = 1;

    public string LastSelectedLure = "";
    public string LastSelectedRod = "";
    public string LastSelectedReel = "";
    public string LastSelectedLine = "";
    public bool ImperialUnits = true;
    public bool VibrationEnabled = true;

    /// <summary>The volume of sound effects in decibels, like the next two.</summary>
    [Optional]
    public float SoundVolume;

    [Optional, TrivialValue(-10f)]
    public float MusicVolume = -10;

    [Optional]
    public float BackgroundVolume;

    [Optional]
    public string LastSelectedFish = "";

    [Optional]
    public bool JigPatternDisplayDisabled;

    [Optional, IgnoreDifferences, DoNotCollectDifferences]
    public bool GetsRemoteConfigTestParameters;

    [Optional]
    public string LastSelectedSaltwaterRod = "";

    [Optional]
    public string LastSelectedSaltwaterReel = "";

    [Optional]
    public string LastSelectedSaltwaterLine = "";

    [Optional]
    public bool EveryplayEnabled;

    /// <summary>The tutorials that the player has seen: bit n is the one with the value n.</summary>
    [DoNotCollectDifferences]
    public ulong[] ShownTutorials = new ulong[TutorialSetLength];

    /// <summary>The lake or location where the next start begins.</summary>
    [Optional]
    public string? LastLocation;
    public SceneType LastLocationType;

    /// <summary>The order in which differences are listed. Members that are not named here follow as they are declared.</summary>
    static readonly string[] ListedFirst =
    [
        nameof(LastSelectedLure),
        nameof(LastSelectedRod),
        nameof(LastSelectedReel),
        nameof(LastSelectedLine),
        nameof(LastSelectedSaltwaterRod),
        nameof(LastSelectedSaltwaterReel),
        nameof(LastSelectedSaltwaterLine),
        nameof(LastLocation),
        nameof(LastLocationType),
        nameof(ImperialUnits),
        nameof(VibrationEnabled),
        nameof(SoundVolume),
        nameof(MusicVolume),
        nameof(BackgroundVolume),
        nameof(LastSelectedFish),
        nameof(EveryplayEnabled),
        nameof(JigPatternDisplayDisabled),
    ];

    static IReadOnlyList<SerializedMember> Members => ReflectionInclusionStrategy.MembersOf(typeof(PreferencesData));

    /// <summary>Mends a loaded record, where null stands for what a new player has; nothing here is worth losing a save for.</summary>
    public bool Validate()
    {
        var untouched = new PreferencesData();
        foreach (var member in Members.Where(member => member.Get(this) == null))
            member.Set(this, member.Get(untouched));
        Array.Resize(ref ShownTutorials, TutorialSetLength);
        return true;
    }

    /// <summary>Whether anything differs from what a new player has.</summary>
    public bool HasNontrivialData()
    {
        var untouched = new PreferencesData();
        return Members.Any(member => member.Get(this) is { } value and not "" && member.DiffersFrom(value, member.Get(untouched)));
    }

    public void CollectDifferences(PreferencesData original, List<Difference> differences, string prefix)
    {
        foreach (var member in Members.OrderBy(static member => (uint)Array.IndexOf(ListedFirst, member.Name)))
            member.CollectDifferences(member.Get(this), member.Get(original), differences, prefix, new());
        Difference.CollectEnumerableDifferences(
            differences,
            $"{prefix}.{nameof(ShownTutorials)}",
            BitSetUtil.BitEnumerator(original.ShownTutorials),
            BitSetUtil.BitEnumerator(ShownTutorials)
        );
    }
}
