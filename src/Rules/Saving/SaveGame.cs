using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// One player's game: its records, and a manager for each part of it.
///
/// To add a record: give `GameData` a field (its comment says how); the class derives from `ReflectionSerializable` and needs
/// nothing more, every field is saved under its own name.
/// To add a manager: a member here, constructed with this save game, in `SaveGame(…)` at its place in the order. Managers hold no
/// data of their own that must survive: what they keep lives in a record. If it must know when the game becomes current, stops
/// being so, or is about to be saved, call it in `BecomeCurrentGame`, `ResignCurrentGame` or `WillSaveForPause`.
/// </summary>
public sealed class SaveGame : ISaveGameBase
{
    public IdentityData Identity { get; }
    public GameData GameData { get; }
    public MergedTransactionData Transactions { get; }
    public PreferencesData PreferencesData { get; }

    public HalvikPromoCodeRedeemer PromoCodes { get; }
    public CurrencyManager Currency { get; }
    public ExpirablesManager Expirables { get; }
    public InventoryManager Inventory { get; }

    public Prefs Prefs { get; }
    public TeamPlay TeamPlay { get; }
    public TutorialManager Tutorials { get; }
    public GameAchievements Achievements { get; }
    public LakeStatusManager Lakes { get; }
    public ChallengeManager Challenges { get; }
    public UnclaimedAwardsManager UnclaimedAwards { get; }
    public ScheduleManager Schedule { get; }
    public PrestorManager Prestor { get; }
    public PlayAwardManager PlayAwards { get; }
    public TidehaulManager Tidehaul { get; }

    /// <summary>The data that were last loaded or stored; null for a game that never was.</summary>
    public MainData? LastSaveData { get; set; }

    /// <summary>Whether a choice between two saves is being carried out that the player has made.</summary>
    public bool ManualResolutionMerge { get; private set; }

    /// <summary>Whether another game has taken the place of this one. What is still shown of it is about to go.</summary>
    public bool IsReplaced { get; private set; }

    GameDataBase ISaveGameBase.GameDataBase => GameData;
    MergedTransactionDataBase ISaveGameBase.TransactionsBase => Transactions;
    PromoCodeRedeemer ISaveGameBase.PromoCodesBase => PromoCodes;

    public SaveGame(MainData data)
        : this(data.Game.Record, data.Preferences.Record, data.Identity.Record, data.Transactions.Record) => LastSaveData = data;

    public SaveGame(GameData game, PreferencesData prefs, IdentityData ids, MergedTransactionData transactions)
    {
        GameData = game;
        PreferencesData = prefs;
        Identity = ids;
        Transactions = transactions;
        PromoCodes = new() { SaveGame = this };
        Currency = new(this);
        Expirables = new(this);
        Inventory = new(this);

        Prefs = new(this);
        TeamPlay = new(this);
        Tutorials = new(this);
        Achievements = new(this);
        Lakes = new(this);
        Challenges = new(this);
        UnclaimedAwards = new(this);
        Schedule = new(this);
        Prestor = new(this);
        PlayAwards = new(this);
        Tidehaul = new(this);
    }

    /// <summary>Makes the save game of a new player.</summary>
    public static SaveGame CreateNew() => new(new(), new(), new(), new());

    /// <summary>The save game that an expression is about.</summary>
    public static SaveGame? SaveGameFromContext(EvaluatorVariables? context) => (SaveGame?)context.GetSaveGame();

    public void AddToContext(EvaluatorVariables context) => context.SetContextValue(SaveGameExtensions.ContextKey, this);

    public void BecomeCurrentGame()
    {
        IsReplaced = false;
        Transactions.BecomeCurrentGame(this);
        PromoCodes.BecomeCurrentGame();
        Currency.BecomeCurrentGame();
        Schedule.BecomeCurrentGame();
        Prefs.BecomeCurrentGame();
        Tutorials.BecomeCurrentGame();
        Tidehaul.PutCatchOnIce();
    }

    public void ResignCurrentGame()
    {
        IsReplaced = true;
        Transactions.ResignCurrentGame();
        PromoCodes.ResignCurrentGame();
        Currency.ResignCurrentGame();
        Schedule.ResignCurrentGame();
        Tutorials.ResignCurrentGame();
    }

    public void WillSaveForPause()
    {
        Schedule.WillSaveForPause();
        PlayAwards.WillSaveForPause();
    }

    public void PrepareForMerge(bool manualResolution) => ManualResolutionMerge = manualResolution;

    public void FinishMerge() => ManualResolutionMerge = false;

    /// <summary>
    /// Takes over the ledger and the tournaments of another save, and its account when this one has none. Everything else stays
    /// as it is here.
    /// </summary>
    public void Merge(SaveGame other) => Merge(other.Identity, other.Transactions, other.GameData);

    public void Merge(MainData other) => Merge(other.Identity.Record, other.Transactions.Record, other.Game.Record);

    void Merge(IdentityData identity, MergedTransactionData transactions, GameData game)
    {
        if (string.IsNullOrEmpty(Identity.ID))
            (Identity.ID, Identity.IdentityName, Identity.Provider) = (identity.ID, identity.IdentityName, identity.Provider);
        Transactions.Merge(transactions);
        GameData.Merge(game, ManualResolutionMerge);
        TeamPlay.Join(GameData, game, identity);
    }

    /// <summary>Whether there is anything worth keeping. Until the first real outing there never is.</summary>
    public bool HasNontrivialData() =>
        Tutorials.HasSeenTutorial(Tutorial.ToFirstGame)
        && (Transactions.HasNontrivialData() || GameData.HasNontrivialData() || PreferencesData.HasNontrivialData());

    public bool Validate() => GameData.Validate() && Transactions.Validate() && PreferencesData.Validate();

    /// <summary>Lists the differences from an older save.</summary>
    public void CollectDifferences(SaveGame original, List<Difference> differences, CollectDifferencesContext context)
    {
        context.SaveGame = this;
        GameData.CollectDifferences(original.GameData, differences, "Game", context);
        Difference.AddNewIfDifferent(differences, "Identity", "ID", original.Identity.ID, Identity.ID);
        Difference.AddNewIfDifferent(differences, "Identity", "IdentityName", original.Identity.IdentityName, Identity.IdentityName);
        Difference.AddNewIfDifferent(differences, "Identity", "Provider", original.Identity.Provider, Identity.Provider);
        Transactions.CollectDifferences(original.Transactions, differences, "Transactions", context);
        PreferencesData.CollectDifferences(original.PreferencesData, differences, "Preferences");
    }
}
