using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The game's catalogue: every fish, lake, piece of gear, price, award and rule. It is replaced whole when a newer one arrives,
/// so read `Instance` at each use and never keep items across frames.
/// </summary>
public sealed partial class VeveduZoz : FileAppConfiguration
{
    /// <summary>The path of the file, behind the address of the configuration's host.</summary>
    public const string PathOnHost = "/configuration/veveduzoz {0}.json.gz";

    public static ConfigurationFileLoader<VeveduZoz> Loader { get; private set; } = NewLoader();

    /// <summary>The whole catalogue as read, for optional keys at its root.</summary>
    public ObjectDictionary Root { get; }

    public FishDatabase Fish { get; }
    public LakeDatabase Lakes { get; }
    public LakeLocationDatabase LakeLocations { get; }
    public ChallengeDatabase Challenges { get; }
    public WeeklyLakeBonusDatabase WeeklyLakeBonuses { get; }
    public HintDatabase Hints { get; }
    public EvaluatedActionDatabase AfterCatchActions { get; }
    public EvaluatedActionDatabase AfterOutingActions { get; }
    public EvaluatedActionDatabase AfterTournamentActions { get; }
    public EvaluatedActionDatabase AllActions { get; }
    public PayoutMatrix DailySpin { get; }
    public PayoutMatrix AutoAwards { get; }

    static VeveduZoz()
    {
        FreshStart.Add(Reset);
        HalvikInventoryItems.Setup();
        HalvikExpirableItems.Setup();
    }

    public VeveduZoz(ObjectDictionary root)
        : base(Prepare(root))
    {
        Root = root;
        Fish = new(ListOf(root, "fish"));
        Lakes = new(ListOf(root, "lakes"));
        LakeLocations = new(ListOf(root, "locations"));
        Challenges = new(ListOf(root, "challenges"));
        WeeklyLakeBonuses = new(ListOf(root, "halvikReport"));
        Hints = new(ListOf(root, "ticker"));
        var actions = root.GetChildDictionary("actions");
        var usedUniqueIndices = new HashSet<int>();
        AfterCatchActions = new(ListOf(actions, "catch"), usedUniqueIndices);
        AfterOutingActions = new(ListOf(actions, "outing"), usedUniqueIndices);
        AfterTournamentActions = new(ListOf(actions, "tournament"), usedUniqueIndices);
        AllActions = new(AfterCatchActions, AfterOutingActions, AfterTournamentActions);
        var awards = root.GetChildDictionary("awards");
        DailySpin = new(awards.GetList("dailySpin"));
        AutoAwards = new(awards.GetList("auto"));
    }

    /// <summary>
    /// Registers the game's functions and awards before the catalogue is read. A rule that names a function which is not known
    /// yet would be dropped without a warning.
    /// </summary>
    static ObjectDictionary Prepare(ObjectDictionary root)
    {
        RuleVocabulary.Register();
        HalvikStoreItems.Setup();
        if (AwardDataParser.Instance is not HalvikAwardDataParser)
            AwardDataParser.Instance = new HalvikAwardDataParser();
        return root;
    }

    /// <summary>
    /// The current catalogue, loaded at first use. Start-up goes no further without one, so everyone after it may rely on it.
    /// </summary>
    public static VeveduZoz Instance => Current ?? throw new InvalidOperationException("There is no valid game data.");

    /// <summary>The current catalogue; null when there is none.</summary>
    public static VeveduZoz? Current
    {
        get
        {
            if (Loader.Instance == null && !Loader.IsWaiting)
                Reinitialize();
            return Loader.Instance;
        }
    }

    /// <summary>Reads the file again and lays the remote values over it.</summary>
    public static void Reinitialize(bool applyLastFetch = true)
    {
        (Loader.DefaultURL, Loader.TestURL) = (ServerSettings.Address + PathOnHost, ServerSettings.TestAddress + PathOnHost);
        if (Loader.InitializeConfigurationFile() is { } current)
            ConfigManager.Instance.SubscribeToRemoteConfigUpdates(current, applyLastFetch);
    }

    static ConfigurationFileLoader<VeveduZoz> NewLoader()
    {
        var reader = new GZippedConfigurationFileReader(new JSONConfigurationFileReader());
        var loader = new ConfigurationFileLoader<VeveduZoz>("veveduzoz", reader, ReadPublicKey(), Create)
        {
            BackendAppDictionary = static () => Orvane.Instance is { } backend ? backend.GetAppDictionary() ?? [] : null,
            ShowAlert = static (title, message, dismissed) =>
                MessageQueueManager.Instance.SystemMessages.QueueAlert(message, title, _ => dismissed()),
        };
        loader.InstanceChanged += Follow;
        return loader;
    }

    static VeveduZoz Create(ObjectDictionary root)
    {
        root.MergeWithConfig(remoteConfigDictionary.Clone());
        return new VeveduZoz(root);
    }

    /// <summary>Gives the configuration manager the same catalogue, also after a download.</summary>
    static void Follow(VeveduZoz? current)
    {
        var manager = ConfigManager.Instance;
        if (manager.App is IConfigOverrideHandler former)
            manager.UnsubscribeFromRemoteConfigUpdates(former);
        manager.App = current;
        if (current != null)
            manager.SubscribeToRemoteConfigUpdates(current, applyLastFetch: false);
    }

    static byte[] ReadPublicKey()
    {
        using var key = typeof(VeveduZoz).Assembly.GetManifestResourceStream("catalogue.key")!;
        var bytes = new byte[key.Length];
        key.ReadExactly(bytes);
        return bytes;
    }

    static void Reset()
    {
        Loader.Instance?.Unload();
        Loader = NewLoader();
        (remoteConfigDictionary, firstSaveGame) = ([], null);
    }
}
