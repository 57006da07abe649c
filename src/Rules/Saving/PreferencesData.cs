using Vantor.Saving;
using Vantor.Util;

/// <summary>What the player chose last and how they like their game. The only store of which tutorials were seen.</summary>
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

    /// <summary>Volumes in decibels.</summary>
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

    [Optional]
    public bool GetsRemoteConfigTestParameters;

    [Optional]
    public string LastSelectedSaltwaterRod = "";

    [Optional]
    public string LastSelectedSaltwaterReel = "";

    [Optional]
    public string LastSelectedSaltwaterLine = "";

    [Optional]
    public bool EveryplayEnabled;

    /// <summary>Bit n is the tutorial with the value n.</summary>
    public ulong[] ShownTutorials = new ulong[TutorialSetLength];

    /// <summary>The lake or location where the next start begins.</summary>
    [Optional]
    public string? LastLocation;
    public SceneType LastLocationType;

    /// <summary>Mends a loaded record; nothing here is worth losing a save for.</summary>
    public bool Validate()
    {
        LastSelectedLure ??= "";
        LastSelectedRod ??= "";
        LastSelectedReel ??= "";
        LastSelectedLine ??= "";
        LastSelectedFish ??= "";
        LastSelectedSaltwaterRod ??= "";
        LastSelectedSaltwaterReel ??= "";
        LastSelectedSaltwaterLine ??= "";
        ShownTutorials ??= [];
        Array.Resize(ref ShownTutorials, TutorialSetLength);
        return true;
    }

    public bool HasNontrivialData() =>
        SelectedGear.Append(LastLocation).Append(LastSelectedFish).Any(id => !string.IsNullOrEmpty(id))
        || LastLocationType != SceneType.None
        || !ImperialUnits
        || !VibrationEnabled
        || SoundVolume != 0
        || MusicVolume != -10
        || BackgroundVolume != 0
        || BitSetUtil.NumberOfBitsSet(ShownTutorials) > 0
        || EveryplayEnabled
        || JigPatternDisplayDisabled;

    IEnumerable<string?> SelectedGear =>
        [
            LastSelectedLure,
            LastSelectedRod,
            LastSelectedReel,
            LastSelectedLine,
            LastSelectedSaltwaterRod,
            LastSelectedSaltwaterReel,
            LastSelectedSaltwaterLine,
        ];

    public void CollectDifferences(PreferencesData original, List<Difference> differences, string prefix)
    {
        Compare(nameof(LastSelectedLure), original.LastSelectedLure, LastSelectedLure);
        Compare(nameof(LastSelectedRod), original.LastSelectedRod, LastSelectedRod);
        Compare(nameof(LastSelectedReel), original.LastSelectedReel, LastSelectedReel);
        Compare(nameof(LastSelectedLine), original.LastSelectedLine, LastSelectedLine);
        Compare(nameof(LastSelectedSaltwaterRod), original.LastSelectedSaltwaterRod, LastSelectedSaltwaterRod);
        Compare(nameof(LastSelectedSaltwaterReel), original.LastSelectedSaltwaterReel, LastSelectedSaltwaterReel);
        Compare(nameof(LastSelectedSaltwaterLine), original.LastSelectedSaltwaterLine, LastSelectedSaltwaterLine);
        Compare(nameof(LastLocation), original.LastLocation, LastLocation);
        Compare(nameof(LastLocationType), original.LastLocationType, LastLocationType);
        Compare(nameof(ImperialUnits), original.ImperialUnits, ImperialUnits);
        Compare(nameof(VibrationEnabled), original.VibrationEnabled, VibrationEnabled);
        Compare(nameof(SoundVolume), original.SoundVolume, SoundVolume);
        Compare(nameof(MusicVolume), original.MusicVolume, MusicVolume);
        Compare(nameof(BackgroundVolume), original.BackgroundVolume, BackgroundVolume);
        Compare(nameof(LastSelectedFish), original.LastSelectedFish, LastSelectedFish);
        Compare(nameof(EveryplayEnabled), original.EveryplayEnabled, EveryplayEnabled);
        Compare(nameof(JigPatternDisplayDisabled), original.JigPatternDisplayDisabled, JigPatternDisplayDisabled);
        Difference.CollectEnumerableDifferences(
            differences,
            $"{prefix}.{nameof(ShownTutorials)}",
            BitSetUtil.BitEnumerator(original.ShownTutorials),
            BitSetUtil.BitEnumerator(ShownTutorials)
        );

        void Compare<T>(string name, T before, T after) => Difference.AddNewIfDifferent(differences, prefix, name, before, after);
    }
}
