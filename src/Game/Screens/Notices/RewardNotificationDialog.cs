using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>Tells what the game has given by itself, what the next level will bring, or what earlier levels should have opened.</summary>
public sealed partial class RewardNotificationDialog : Dialog
{
    public const string Template = "RewardNotificationDialog";

    public enum State
    {
        NextLevel,
        MissedUnlocks,
        FreeGift,
    }

    /// <summary>The title of the notice in one state, with the objects of its header.</summary>
    public readonly record struct HeaderType(State State, string Title, SceneObject[] HeaderContent);

    /// <summary>The award counts as announced once its notice is built, and that is saved as soon as it is on the screen.</summary>
    sealed class GiftNotice(SaveGame saveGame, string id, AwardData content)
        : PrefabDialogMessage(
            Template,
            made =>
            {
                var dialog = made.Require<RewardNotificationDialog>();
                dialog.Initialize([content], State.FreeGift);
                dialog.Message = VeveduZoz.Instance.AutoAwards[id].Description;
                saveGame.PlayAwards.SetAwardNotified(id);
                dialog.Invoke(() => saveGame.SaveNow(), 0);
            }
        )
    {
        /// <summary>The id by which a queue tells the notices apart.</summary>
        public override string ID { get; } = $"{Template} {id}";
    }

    static MessageQueueManager Queues => MessageQueueManager.Instance;

    public static bool DisplayIfNecessary(SaveGame saveGame) => DisplayFreeGift(saveGame);

    /// <summary>One notice for each automatic award that has not been announced. Returns whether there was any.</summary>
    public static bool DisplayFreeGift(SaveGame saveGame)
    {
        WithdrawWaitingGiftNotices();
        var any = false;
        foreach (var id in saveGame.PlayAwards.AwardsNeedingNotification)
            if (saveGame.PlayAwards.GetContentForAward(id) is { } content)
            {
                QueueMessage(new GiftNotice(saveGame, id, content), highPriority: false);
                any = true;
            }
        return any;
    }

    /// <summary>
    /// Removes the notices that still wait. When a sync replaces the save game, the game starts again and would announce them a
    /// second time.
    /// </summary>
    static void WithdrawWaitingGiftNotices()
    {
        var queue = Queues.LowPriorityGameMessages;
        for (var i = queue.NumberOfMessages() - 1; i >= 0; i--)
            if (queue.GetMessageAt(i) is { Message: GiftNotice notice } queued && queued != Queues.CurrentMessage)
                queue.Remove(notice, DialogResult.Dismissed);
    }

    /// <summary>
    /// Tells what earlier levels should have opened, from the first lake on that is still locked. Returns whether there is one.
    /// </summary>
    public static bool DisplayMissingUnlocks(SaveGame saveGame)
    {
        var level = saveGame.GameData.Player.Level;
        var minLevel = VeveduZoz
            .Instance.Lakes.Where(lake => saveGame.Lakes.GetLakeStatus(lake) == LakeData.LocationStatus.Locked)
            .Min(static lake => lake.GetLocations().FirstOrDefault()?.UnlockLevel);
        if (level <= 1 || minLevel is not { } due || due > level)
            return false;
        QueueMessage(LevelNotice(due - 1, level, saveGame, State.MissedUnlocks), highPriority: false);
        return true;
    }

    public static void DisplayNextLevelInfo(SaveGame saveGame)
    {
        var level = saveGame.GameData.Player.Level;
        Queues.GameMessages.InsertMessage(0, LevelNotice(level, level + 1, saveGame, State.NextLevel));
    }

    public static void QueueMessage(IQueueableMessage message, bool highPriority) =>
        (highPriority ? Queues.GameMessages : Queues.LowPriorityGameMessages).QueueMessage(message);

    static PrefabDialogMessage LevelNotice(int oldLevel, int level, SaveGame saveGame, State state) =>
        new(Template, made => made.Require<RewardNotificationDialog>().Initialize(oldLevel, level, saveGame, state));

    /// <summary>Fills in what the levels above the old one and up to the new one open and pay.</summary>
    public void Initialize(int oldLevel, int level, SaveGame saveGame, State state)
    {
        if (state == State.NextLevel)
            ShowLevel(level, saveGame.GameData.Player.Prestor);
        List<object> things =
        [
            .. VeveduZoz.Instance.LakeLocations.GetUnlockedBetweenLevels(oldLevel, level),
            .. UnlockedWares.Between(oldLevel, level),
        ];
        if (state != State.MissedUnlocks)
            things.Add(saveGame.Prestor.GetAwardForLevelingUp(oldLevel, level));
        Initialize(things, state);
    }

    void ShowLevel(int level, int reputation)
    {
        NextLevelProgress.Value = $"{reputation}/{PrestorCalculator.TotalPrestorForLevel(level)}";
        Level.Value = $"Level {level}";
        LevelTitle.Value = $"{PrestorCalculator.TitleForLevel(level)} - {PrestorCalculator.RankForLevel(level)}";
        (ring.Level, ring.Progress) = (level, PrestorCalculator.CurrentLevelProgressForExperience(reputation));
        meter.Value = ring.Progress;
        if (level > 0)
            Border.Colour = BorderLevelColors[(level - 1) % BorderLevelColors.Length];
    }

    /// <summary>Shows the locations, the store items and the first award among the objects.</summary>
    public void Initialize(IReadOnlyList<object> objectsToDisplay, State state)
    {
        foreach (var header in Headers)
        foreach (var content in header.HeaderContent)
            content.Active = header.State == state;
        TitleText = Headers.First(header => header.State == state).Title;
        if (state != State.NextLevel)
            Border.Colour = Colour.White;

        var award = objectsToDisplay.OfType<AwardData>().FirstOrDefault() ?? [];
        var payout = new AwardData().AddRange(award.Where(static entry => entry is not AwardEntryLakeLocation));
        var awarded = award.OfType<AwardEntryLakeLocation>().Select(static entry => VeveduZoz.Instance.LakeLocations.Get(entry.LocationID));
        var locations = objectsToDisplay
            .Concat(awarded)
            .OfType<LakeLocation>()
            .Distinct()
            .OrderBy(static place => place.SortOrder)
            .ToList();
        var wares = objectsToDisplay.OfType<StoreItem>().Where(static ware => !string.IsNullOrEmpty(ware.IconResource)).ToList();

        SetupUnlockedItems(UnlockedLocationsContainer, locations, static (place, image) => place.Lake?.LoadIcon(image));
        SetupUnlockedItems(UnlockedShopContainer, wares, static (ware, image) => UnlockedWares.Pictured(ware).LoadIcon(image));
        Payouts.Value = payout.GetList(AwardPictures.ListGap, includeNothing: false);
        // A sponsor is only pictured.
        Payouts.Shown = Payouts.Value != "";
        PayoutContainer.Shown = payout.Count > 0;
        giftPictures.Show(payout);
        FitLists(locations.Count, wares.Count);
    }

    /// <summary>
    /// The container's child 1 shows the first item and is the pattern for the others. Without items the container is hidden.
    /// </summary>
    public static void SetupUnlockedItems<T>(SceneObject container, IReadOnlyList<T> items, Action<T, Picture>? imageSetter)
        where T : Item
    {
        var pattern = container.Children[1];
        var views = items.Select((_, i) => i == 0 ? pattern : pattern.Clone(container)).ToArray();
        foreach (var (item, view) in items.Zip(views))
        {
            view.GetAllBelow<Text>().Last().Value = item.Name ?? "";
            imageSetter?.Invoke(item, view.GetAllBelow<Picture>().First());
        }
        container.Active = items.Count > 0;
    }
}
