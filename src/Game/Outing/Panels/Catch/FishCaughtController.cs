using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The panel of a catch. First the fish is measured against the player's record, then it is released
/// for a little money at once, or kept on ice to be worth more later.
/// </summary>
public sealed class FishCaughtController : Column
{
    public const string AnimationCompleteNotification = "FishCaughtAnimationComplete";

    const float OpeningTime = .4f;
    const float TimeForStatistics = 1,
        TimeUntilDecision = 1.5f;

    /// <summary>Seconds before a message covers the catch. In a lesson the guide speaks next.</summary>
    const float TimeToAdmire = 3.5f;
    const float TimeToSeeItKept = 1,
        TimeToSeeItGo = 1.4f;

    /// <summary>How large a fish of each size is held up, as a factor of its model.</summary>
    static readonly (float Least, float Most)[] ShownScales = [(0, .5f), (0, .9f), (1, 1.5f), (1.15f, 1.5f)];

    readonly LakeController lake;
    readonly Group group = new();
    readonly CatchStatistics statistics = new();
    readonly CatchDecision decision;
    readonly Button lessonButton;
    SceneObject? legendaryFireworks;
    IAction? doMeasurement;

    public FishCaughtController(LakeController lake)
        : base(0)
    {
        this.lake = lake;
        (Name, At, Shown) = ("FishCaught", Place.Fill(), false);
        Components.Add(group);
        Children.Add(statistics);
        Children.Add(decision = new CatchDecision { Release = ReleaseFish, Keep = KeepFish });
        Children.Add(
            lessonButton = new Button("Next", Face.Orange, Icons.Next, EndFirstLesson)
            {
                At = Place.BottomRight(56, 48),
                Size = new(320, 112),
                Shown = false,
            }
        );
    }

    /// <summary>Whether the outing ends with this catch, and leads on by itself.</summary>
    bool IsLastCatch => lake.Game.AfterCatch == AfterCatch.Leave;
    SaveGame SaveGame => lake.SaveGame;
    SoloGame? Solo => lake.Game as SoloGame;

    /// <summary>The catch; null once it has been released or kept.</summary>
    public FishEntry? Fish { get; private set; }
    public bool CanMoveToPage2 { get; private set; }
    public bool HasMovedToPage2 { get; private set; }

    public void Show()
    {
        Shown = true;
        (group.Opacity, group.Interactable) = (1, true);
        lake.EnableHUD();
        foreach (
            var name in new[]
            {
                PrestorManager.LevelChangedNotification,
                Currency.CurrencyGainedNotification,
                Currency.CurrencySpentNotification,
            }
        )
            NotificationCenter.DefaultCenter.AddObserver(PayoutMayHaveChanged, name);
        NotificationCenter.DefaultCenter.AddObserver(SlotFilled, TidehaulManager.SlotFilledNotification);
    }

    public void Hide()
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        CancelInvoke();
        Fish = null;
        EndFireworks();
        lake.DisableHUD();
        Shown = false;
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    /// <summary>Keeps the catch of a player who leaves without a choice. Without room for it, it stays in hand.</summary>
    public void Decide()
    {
        SaveGame.Tidehaul.PutCatchOnIce();
        Fish = null;
    }

    /// <summary>Shows a catch. `name` is the own name of a legendary fish, or the name of the species.</summary>
    public void SetFish(SceneObject shown, FishEntry fish, Lure? lureFound, string name)
    {
        Fish = fish;
        // One from a lesson is not saved, as the player has to begin that anew.
        SaveGame.GameData.Fish.InHand = lake.Game.CanLeave ? new(fish, lake.Game, GameTime.Now) : null;
        var record = SaveGame.GameData.Fish.GetRecordsForLake(lake.Game.Lake, fish.ReferenceFish!);
        statistics.Show(fish, record, name, lake.Game.Lake.IsSaltwater);
        if (!lake.Game.MayKeepCatch)
            statistics.HideBanners();
        decision.Show(fish, record, name, lake.Game);
        if (fish.IsLegendary)
            lake.GameplayContent.Add(legendaryFireworks = FishingEffects.Fireworks.Clone());
        this.GetActionRunner().RemoveAllActions();
        doMeasurement = MakeMeasurement(shown, fish, record, lureFound, name);
        InitializeSlots();
        PayoutMayHaveChanged();
        HasMovedToPage2 = CanMoveToPage2 = false;
        Invoke(StartAnimateMeasurement, OpeningTime);
        Invoke(AllowMoveToMenuPage2, TimeForStatistics);
    }

    public static float ShownScale(FishEntry fish)
    {
        var (least, most) = ShownScales[(int)fish.Size.FishLevel];
        var species = fish.ReferenceFish!;
        return Math.Clamp(species.ScaleFactor[fish], least, most)
            * (float)VeveduZoz.Instance.GetValue($"CaughtFish.Scale.{species.ID}", null, 1);
    }

    IAction MakeMeasurement(SceneObject shown, FishEntry fish, FishEntry? record, Lure? lureFound, string name)
    {
        // The upper end of the fish stays in the angler's hand.
        IAction steps =
            statistics.Measurement.CreateBarAnimation([0, .9f, .95f, 1]) & shown.Transform.ScaleTo(1, ShownScale(fish)).EaseOut();
        if (record == null || fish.Size.CompareTo(record.Size) > 0)
            steps = steps.Then(new RunnableAction(ShowNewRecord));
        steps = steps.Then(new RunnableAction(AnimationComplete));
        Action afterMessages = lake.Game.MayKeepCatch ? ShowContinueButtons : ShowLessonButton;
        if (Solo?.FinishedChallenge is { } challenge)
        {
            afterMessages = DisplayEndedChallenge;
            steps = steps.And(
                new PlaySoundEffectAction(
                    challenge.IsCompletedSuccessfully(SaveGame) ? SoundEffect.ChallengeComplete : SoundEffect.ChallengeFailed
                )
            );
        }
        return steps.Then(
            new RunnableAction(
                () => QueueMessageSequence(lureFound, name, afterMessages),
                !IsLastCatch && (lureFound != null || lake.Game.LastFishWasGreatCatch || Solo?.FinishedChallenge != null) ? TimeToAdmire : 1
            )
        );
    }

    void StartAnimateMeasurement() => this.AddAction(doMeasurement);

    void ShowNewRecord()
    {
        statistics.Measurement.MakeCurrentNewRecord();
        statistics.ShowNewRecord();
        decision.IsNewRecord = true;
    }

    void AnimationComplete() => NotificationCenter.DefaultCenter.PostNotification(AnimationCompleteNotification, this);

    /// <summary>Lets the player go on to the next page, unless a lesson leads there itself.</summary>
    void AllowMoveToMenuPage2()
    {
        if (
            HasMovedToPage2
            || !lake.Game.MayKeepCatch
            || IsLastCatch
                && SaveGame.Tutorials.HasSeenTutorial(Tutorial.FishingPartTwo)
                && !SaveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog)
        )
            return;
        CanMoveToPage2 = true;
        Invoke(MoveToMenuPage2, TimeUntilDecision);
    }

    public void MoveToMenuPage2()
    {
        if (!CanMoveToPage2)
            return;
        CancelInvoke(MoveToMenuPage2);
        (CanMoveToPage2, HasMovedToPage2) = (false, true);
        statistics.Leave(decision.Enter);
    }

    protected override void OnUpdate()
    {
        if (CanMoveToPage2 && Pointer.WentUp)
            MoveToMenuPage2();
    }

    void QueueMessageSequence(Lure? lureFound, string fishName, Action runAfter)
    {
        var messages = MessageQueueManager.Instance.GameMessages;
        if (lureFound != null)
            messages.QueueMessage(
                new PrefabDialogMessage("LureWonDialog", dialog => dialog.Require<LureWonDialog>().Initialize(lureFound))
            );
        messages.QueueMessage(
            new InvisibleActionMessage(),
            _ =>
            {
                if (lake.Game.GreatCatchAward is { } award)
                {
                    // Some legends have an article in their names.
                    var subject = fishName.StartsWith("The ", StringComparison.Ordinal) ? fishName : $"This {fishName}";
                    messages.QueueAlert(
                        $"{subject} made it onto the weekly leaderboard, and you gained some <color=white>~</color>. Congrats!\n\n"
                            + $"It brought you {award.GetDisplayString(includeNothing: true)}.",
                        "Great Catch!",
                        ok: "Awesome"
                    );
                }
                LevelUpController.DisplayIfNecessary(SaveGame, _ => runAfter());
            }
        );
    }

    void DisplayEndedChallenge()
    {
        if (Solo is not { FinishedChallenge: { } ended } solo)
            return;
        solo.ConsumeFinishedChallenge();
        CompletedChallengeDialog.Show(lake, ended);
        if (IsLastCatch)
            MessageQueueManager.Instance.GameMessages.QueueMessage(new InvisibleActionMessage(), _ => DoPressNext());
        else
            ShowContinueButtons();
    }

    void ShowLessonButton()
    {
        lessonButton.Shown = true;
        lessonButton.AddEntrance(Tween.Scale(lessonButton.Transform, .3f, [0, 1.4f, 1]));
    }

    void EndFirstLesson()
    {
        lessonButton.Shown = false;
        lake.Input.Get<FishCaughtPhase>()!.LetGo();
        Later(DoPressNext, TimeToSeeItGo);
    }

    public void InsistOnKeeping(bool insists) => decision.InsistOnKeeping(insists);

    public void ShowContinueButtons()
    {
        decision.ShowContinueButtons();
        SaveGame.Tutorials.Step(TutorialStep.FishCaught, lake);
    }

    void PayoutMayHaveChanged(Notification notification) => PayoutMayHaveChanged();

    void PayoutMayHaveChanged()
    {
        if (Fish is { } fish)
            decision.ShowPayouts(
                SaveGame.Tidehaul.GetAwardForImmediateThrowback(fish),
                SaveGame.Tidehaul.GetAwardAtPercent(fish, 1, withBonus: false),
                SaveGame.Currency.Basic.MaxedOut
            );
    }

    void InitializeSlots() => decision.ShowSlots(SaveGame);

    public void ReleaseFish()
    {
        SaveGame.Tutorials.Step(TutorialStep.FishReleased, lake);
        if (Fish is not { } fish)
            DoPressNext();
        else if (fish.Size.FishLevel < FishSize.Level.Monster)
            AwardAndRelease(fish);
        else
            MessageQueueManager.Instance.GameMessages.QueueMessage(
                $"Are you sure you want to release this {fish.Size.FishLevel} {fish.ReferenceFish!.Name}?",
                "Confirm Release",
                answer =>
                {
                    if (answer.Result == DialogResult.Yes)
                        AwardAndRelease(fish);
                },
                "Yes",
                "No"
            );
    }

    /// <summary>Releases the fish, once for each fish, however often the player presses.</summary>
    void AwardAndRelease(FishEntry fish)
    {
        if (Fish != fish)
            return;
        (Fish, SaveGame.GameData.Fish.InHand) = (null, null);
        group.Interactable = false;
        EndFireworks();
        lake.Input.Get<FishCaughtPhase>()!.LetGo();
        var award = SaveGame.Tidehaul.GetAwardForImmediateThrowback(fish);
        if (award == null || !CurrencyFlights.Pay(SaveGame, award, decision.ReleaseButton, Claim, then: GoOn))
            GoOn();

        bool Claim() => SaveGame.Tidehaul.ClaimAwardForImmediateThrowback(fish);

        // The HUD closes with this panel, so that waits until the last coin has landed and the fish is in the water.
        void GoOn() => Later(DoPressNext, seconds: .8f);
    }

    /// <summary>Puts the fish into a slot. Nothing happens when that is not free.</summary>
    public void KeepFish(int slot)
    {
        SaveGame.Tutorials.Step(TutorialStep.FishKept, lake);
        if (Fish is not { } fish)
            DoPressNext();
        else if (SaveGame.Tidehaul.SaveFishForLaterRedemption(fish, lake.Game, slot))
        {
            InitializeSlots();
            decision.AnimateFishIntoPlace(slot);
            lake.Input.Get<FishCaughtPhase>()!.PutAway();
        }
    }

    void SlotFilled(Notification? notification)
    {
        Fish = null;
        group.Interactable = false;
        Later(DoPressNext, TimeToSeeItKept);
    }

    /// <summary>
    /// Calls an action after some seconds, also while another screen lies over this panel, which has no time of its own then.
    /// </summary>
    void Later(Action action, float seconds) =>
        ThreadingUtil.Instance.RunLater(
            () =>
            {
                if (this.Exists())
                    action();
            },
            seconds
        );

    /// <summary>Ends the catch, as soon as the player has looked at the dialogs and screens that lie over it.</summary>
    public void DoPressNext()
    {
        EndFireworks();
        NotificationCenter.DefaultCenter.RemoveObserver(this, StaticDialog.HiddenNotification);
        if (StaticDialog.ActiveStaticDialog.Exists())
            NotificationCenter.DefaultCenter.AddObserver(SlotFilled, StaticDialog.HiddenNotification);
        else if (Overlay.ActiveOverlay.OrNull() is { Owner: OverlaySceneController } overlay)
            overlay.AddOnDismissOverlayCallback(_ => SlotFilled(null));
        else
            PressNext();
    }

    void PressNext()
    {
        if (Shown)
            lake.Input.Get<FishCaughtPhase>()!.PressedNext();
    }

    void EndFireworks()
    {
        legendaryFireworks?.Destroy();
        legendaryFireworks = null;
    }
}
