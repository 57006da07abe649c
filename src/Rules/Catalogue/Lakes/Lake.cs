using System.Numerics;
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

public sealed class Lake : Item
{
    const string IdStart = "lake";

    /// <summary>The cumulative chance of each `WeatherType`.</summary>
    readonly float[] weatherPercentages = new float[Enum.GetValues<WeatherType>().Length];

    public string MapScene { get; }

    /// <summary>The ids of the locations in the order in which they are shown.</summary>
    public string[] LocationIDs { get; }
    public string? LicenseID { get; }
    public string? ShortLicenseID { get; }

    /// <summary>An expirable item that opens the locked lake for a while.</summary>
    public string? TemporaryUnlockID { get; }

    /// <summary>A store item that opens it for good.</summary>
    public string? PermanentUnlockID { get; }
    public long TournamentScheduleID { get; }

    /// <summary>The share that legendary fish take from the monsters.</summary>
    public float LegendaryPercent { get; }
    public bool LegendaryPromotion { get; }
    public bool TournamentSticker { get; }
    public bool IsSaltwater { get; }

    /// <summary>`OrderOnLake` of the location with the shark; -1 for none. Test controls move it.</summary>
    public int SharkLocation { get; set; }
    public bool Inaccessible { get; }

    /// <summary>Whether the lake is still being tested, so that only testers see its pin.</summary>
    public bool IsBeta { get; }
    public string? LakeMapIconResource { get; }

    /// <summary>Longitude and latitude in degrees, east and north positive.</summary>
    public Vector2 Position { get; }

    /// <summary>The player level that opens the lake, which is that of its first location.</summary>
    public int UnlockLevel => GetLocations().FirstOrDefault()?.UnlockLevel ?? 0;

    public Lake(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        var unlock = ID.StartsWith(IdStart, StringComparison.Ordinal) ? ID[IdStart.Length..].ToLowerInvariant() + "Unlock" : null;
        MapScene = source.GetText("scene", "MapLake_Minnetonka") ?? "";
        LocationIDs = source.GetTexts("locations") ?? ["defaultLocation1", "defaultLocation2", "defaultLocation3"];
        LicenseID = source.GetText("license");
        ShortLicenseID = source.GetText("shortLicense", LicenseID + "Short");
        TemporaryUnlockID = source.GetText("unlock", unlock);
        PermanentUnlockID = source.GetText("permanentUnlock", unlock == null ? null : unlock + "Permanent");
        TournamentScheduleID = source.Get("tournamentSchedule", SortOrder + 1);
        LegendaryPercent = source.Get("legendaryPercent", .001f);
        LegendaryPromotion = source.Get("legendaryPromotion", false);
        TournamentSticker = source.Get("tournamentSticker", false);
        IsSaltwater = source.Get("saltwater", false);
        SharkLocation = source.Get("sharkLocation", -1);
        Inaccessible = source.Get("inaccessible", false);
        IsBeta = source.Get("beta", false);
        LakeMapIconResource = source.GetText("lakeMapIcon");
        Position = new(source.Get("longitude", 0f), source.Get("latitude", 0f));
        ReadWeather(source);
    }

    void ReadWeather(ItemSource source)
    {
        float sum = 0;
        foreach (var type in Enum.GetValues<WeatherType>())
            weatherPercentages[(int)type] = sum += type.GetProbability(source);
        for (var i = 0; i < weatherPercentages.Length; i++)
            weatherPercentages[i] = sum > 0 ? weatherPercentages[i] / sum : 1;
    }

    public IExpirableItem? License => VeveduZoz.Instance.Expirables.Get(LicenseID);
    public IExpirableItem? ShortLicense => VeveduZoz.Instance.Expirables.Get(ShortLicenseID);
    public IExpirableItem? TemporaryUnlock => VeveduZoz.Instance.Expirables.Get(TemporaryUnlockID);

    /// <summary>The lake's locations. An id that the catalogue lacks gives the default location.</summary>
    public List<LakeLocation> GetLocations() =>
        [.. LocationIDs.Select(id => VeveduZoz.Instance.LakeLocations.Get(id) ?? LakeLocation.DefaultLocation)];

    /// <summary>Loads the icon of the map. The callback is not called when the lake has none.</summary>
    public void LoadLakeMapIcon(Action<Sprite?> callback)
    {
        if (LakeMapIconResource == null)
            return;
        Resources.LoadResource<ItemResources>(
            LakeMapIconResource,
            found =>
            {
                if (found?.Icon == null)
                    EngineLog.Write(LogLevel.Error, $"{Name} ({ID}) is missing its lake map icon resource.");
                callback(found?.Icon);
            }
        );
    }

    /// <summary>The weather of a day, which is the same for all players.</summary>
    public WeatherType GetWeather(DateTime day)
    {
        var chance = DrawOfTheDay(unchecked((day.Year * 367) ^ (day.DayOfYear * 107) ^ (SortOrder * 29 + 29)));
        return (WeatherType)Math.Max(0, Array.FindIndex(weatherPercentages, border => border >= chance));
    }

    public WaterConditionType GetWaterCondition(DateTime day) =>
        GetWeather(day).WaterCondition(DrawOfTheDay(unchecked((day.DayOfYear * 127) ^ (day.Year * 379) ^ (SortOrder * 31 + 31))));

    /// <summary>A random number that is the same all day. The global generator is left as it was.</summary>
    static float DrawOfTheDay(int seed)
    {
        var state = GlobalRandom.State;
        GlobalRandom.Seed(seed);
        var value = GlobalRandom.Value;
        GlobalRandom.State = state;
        return value;
    }

    static Lake? defaultLake;

    public static Lake DefaultLake => defaultLake ??= new(new ObjectDictionary { ["id"] = "defaultLake", ["name"] = "Default Lake" }, 0);
}

public sealed class LakeDatabase : ItemDatabase<Lake, Lake>
{
    public const string TutorialLakeID = "lakeTutorial";
    public const string TutorialLakeBundleName = "lakes/lakeminnetonka";

    public LakeDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    protected override Lake MakeItem(int index, string? type, ItemSource source) => new(source, index);
}
