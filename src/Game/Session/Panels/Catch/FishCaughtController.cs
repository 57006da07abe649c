/*
 * Runs the panel for a landed fish, from measuring it to the next cast. SetFish fills both pages
 * and starts the timers: the statistics come first, then MoveToMenuPage2 brings up the choice
 * between releasing and keeping. Messages about a lure, a leaderboard, a new level or a challenge
 * are queued after the measurement. `Fish` holds the catch while it is undecided, and clearing it
 * keeps it from being settled twice. The ways out meet in DoPressNext, which waits for whatever
 * covers the panel and then tells FishCaughtPhase.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

/// What was caught, and what becomes of it. First the fish is measured against the player's record, then it is released
/// for a little money at once, or kept on ice to be worth more later.
public sealed class FishCaughtController : Column
{
    public const string AnimationCompleteNotification = "FishCaughtAnimationComplete";

    const float OpeningTime = .4f;
    /// <summary>
    /// Left alone, the page turns 2.5 seconds after SetFish: one until it may be turned, and
    /// another 1.5 until it turns by itself.
    /// </summary>
    const float TimeForStatistics = 1,
        TimeUntilDecision = 1.5f;

    /// Before words lie over the catch. In a lesson the guide has the next word.
    const float TimeToAdmire = 3.5f;
    const float TimeToSeeItKept = 1,
        TimeToSeeItGo = 1.4f;

    /// How large a fish of each size is held up, as a factor of its model.
    static readonly (float Least, float Most)[] ShownScales = [(0, .5f), (0, .9f), (1, 1.5f), (1.15f, 1.5f)];

    readonly LakeController lake;
    readonly Group group = new();
    readonly CatchStatistics statistics = new();
    readonly CatchDecision decision;
    readonly Button lessonButton;
    /// <summary>
    /// Present for a legendary fish only. This class made the clone and has to destroy it.
    /// </summary>
    SceneObject? legendaryFireworks;
    /// <summary>
    /// Put together in SetFish but played only after OpeningTime.
    /// </summary>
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

    /// Its catch is only measured: no banners, and nothing to decide.
    bool IsFirstLesson => lake.Game is TutorialGame { IsFirstLesson: true };
    SaveGame SaveGame => lake.SaveGame;
    SoloGame? Solo => lake.Game as SoloGame;

    /// Null once it has been decided what becomes of it.
    public FishEntry? Fish { get; private set; }
    /// <summary>
    /// True only between AllowMoveToMenuPage2 and the turning of the page; SetFish clears it again
    /// for the next fish.
    /// </summary>
    public bool CanMoveToPage2 { get; private set; }
    public bool HasMovedToPage2 { get; private set; }

    public void Show()
    {
        Shown = true;
        (group.Opacity, group.Interactable) = (1, true);
        lake.EnableHUD();
        // Each of these can change what the fish is worth or what can be afforded, so the payouts
        // are worked out again.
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
        // Both observers and timers have to go, or a late page turn would act on a hidden panel.
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        CancelInvoke();
        Fish = null;
        EndFireworks();
        lake.DisableHUD();
        Shown = false;
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    /// For a player who leaves without a choice: the fish is kept on ice, or released for its pay when there is no room.
    public void Decide()
    {
        if (Fish is not { } fish)
            return;
        // Cleared before the fish is settled, so that a second call, say at shutdown after
        // leaving, finds nothing to do.
        Fish = null;
        // Must come before the saving, or SlotFilled would answer the filled slot and press on to
        // the next step.
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        if (!SaveGame.Tidehaul.SaveFishForLaterRedemptionInAnySlot(fish, lake.Game))
            SaveGame.Tidehaul.ClaimAwardForImmediateThrowback(fish);
    }

    /// `name` is a legend's own; other fish are called by their species.
    public void SetFish(SceneObject shown, FishEntry fish, Lure? lureFound, string name)
    {
        // Set first, because PayoutMayHaveChanged below does nothing without a fish.
        Fish = fish;
        // Null when there is no earlier record of this species for this lake.
        var record = SaveGame.GameData.Fish.GetRecordsForLake(lake.Game.Lake, fish.ReferenceFish!);
        statistics.Show(fish, record, name, lake.Game.Lake.IsSaltwater);
        if (IsFirstLesson)
            statistics.HideBanners();
        decision.Show(fish, record, name, lake.Game);
        if (fish.IsLegendary)
            lake.GameplayContent.Add(legendaryFireworks = FishingEffects.Fireworks.Clone());
        // Stops what is left of the last fish's measurement before a new one is made.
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
        // The level picks the bounds, and the species' own factor is held between them. A factor
        // of .7 is cut to .5 for the first level and raised to 1 for the third. The value looked
        // up per species multiplies the result afterwards, so it can lead beyond the bounds.
        var (least, most) = ShownScales[(int)fish.Size.FishLevel];
        var species = fish.ReferenceFish!;
        return Math.Clamp(species.ScaleFactor[fish], least, most)
            * (float)VeveduZoz.Instance.GetValue($"CaughtFish.Scale.{species.ID}", null, 1);
    }

    IAction MakeMeasurement(SceneObject shown, FishEntry fish, FishEntry? record, Lure? lureFound, string name)
    {
        // The angler's hand keeps its upper end where it is.
        IAction steps =
            statistics.Measurement.CreateBarAnimation([0, .9f, .95f, 1]) & shown.Transform.ScaleTo(1, ShownScale(fish)).EaseOut();
        // The first of its kind is a record too; a fish of exactly the same size is not.
        if (record == null || fish.Size.CompareTo(record.Size) > 0)
            steps = steps.Then(new RunnableAction(ShowNewRecord));
        steps = steps.Then(new RunnableAction(AnimationComplete));
        // Says what follows the messages. A finished challenge takes precedence over both, and its
        // dialog then leads to the buttons itself.
        Action afterMessages = IsFirstLesson ? ShowLessonButton : ShowContinueButtons;
        if (Solo?.FinishedChallenge is { } challenge)
        {
            afterMessages = DisplayEndedChallenge;
            steps = steps.And(
                new PlaySoundEffectAction(
                    challenge.IsCompletedSuccessfully(SaveGame) ? SoundEffect.ChallengeComplete : SoundEffect.ChallengeFailed
                )
            );
        }
        // The longer wait applies outside lessons, and only if there is a lure, a great catch or a
        // finished challenge to talk about. Otherwise the wait is 1.
        return steps.Then(
            new RunnableAction(
                () => QueueMessageSequence(lureFound, fish.ReferenceFish!.Name ?? name, afterMessages),
                lake.Game is not TutorialGame && (lureFound != null || lake.Game.LastFishWasGreatCatch || Solo?.FinishedChallenge != null)
                    ? TimeToAdmire
                    : 1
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

    /// A lesson leads its pupil there itself.
    void AllowMoveToMenuPage2()
    {
        // The page stays if it has been turned already, in the first lesson, and in a lesson where
        // the second part has been seen but the claim dialog has not. There MoveToMenuPage2 does
        // nothing, as the flag it asks for is never set.
        if (
            HasMovedToPage2
            || IsFirstLesson
            || lake.Game is TutorialGame
                && SaveGame.Tutorials.HasSeenTutorial(Tutorial.FishingPartTwo)
                && !SaveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog)
        )
            return;
        CanMoveToPage2 = true;
        Invoke(MoveToMenuPage2, TimeUntilDecision);
    }

    /// <summary>
    /// Called by the timer, by a tap or from outside. The first call clears the flag and cancels
    /// the timer, so later ones do nothing.
    /// </summary>
    public void MoveToMenuPage2()
    {
        if (!CanMoveToPage2)
            return;
        CancelInvoke(MoveToMenuPage2);
        (CanMoveToPage2, HasMovedToPage2) = (false, true);
        statistics.Leave();
        decision.Enter();
    }

    protected override void OnUpdate()
    {
        if (CanMoveToPage2 && Pointer.WentUp)
            MoveToMenuPage2();
    }

    /// <summary>
    /// The order is lure, leaderboard, new level, then `runAfter`. The award is read only when the
    /// empty message has its turn, not when it is queued. Without an award there is no leaderboard
    /// alert, and an award with nothing to show gets the shorter text.
    /// </summary>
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
                    messages.QueueAlert(
                        award.GetDisplayString(includeNothing: false) is { Length: > 0 } gain
                            ? $"This {fishName} made it onto the weekly leaderboard, and you gained {gain}. Congrats!"
                            : $"This {fishName} made it onto the weekly leaderboard. Congrats!",
                        "Great Catch!",
                        ok: "Awesome"
                    );
                LevelUpController.DisplayIfNecessary(SaveGame, _ => runAfter());
            }
        );
    }

    void DisplayEndedChallenge()
    {
        if (Solo is not { FinishedChallenge: { } ended } solo)
            return;
        // The challenge is used up in the game, but `ended` still holds it for the dialog.
        solo.ConsumeFinishedChallenge();
        CompletedChallengeDialog.Show(lake, ended);
        // A lesson goes on by itself.
        if (solo is TutorialGame)
            MessageQueueManager.Instance.GameMessages.QueueMessage(new InvisibleActionMessage(), _ => DoPressNext());
        else
            ShowContinueButtons();
    }

    void ShowLessonButton()
    {
        lessonButton.Shown = true;
        lessonButton.AddAction(Tween.Scale(lessonButton.Transform, .3f, [0, 1.4f, 1]));
    }

    void EndFirstLesson()
    {
        lessonButton.Shown = false;
        // The fish is let go at once, and the panel moves on 1.4 seconds later so that this can be
        // seen.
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
        // Once the fish is decided, the payouts stay as last shown, even if the money changes.
        if (Fish is { } fish)
            decision.ShowPayouts(
                SaveGame.Tidehaul.GetAwardForImmediateThrowback(fish),
                SaveGame.Tidehaul.GetAwardAtPercent(fish, 1, withBonus: false)
            );
    }

    void InitializeSlots() => decision.ShowSlots(SaveGame);

    /// <summary>
    /// With no fish left to decide, the press just moves on. Levels below Monster are released
    /// straight away; from Monster up the player is asked first.
    /// </summary>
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

    /// Once for each fish, however often somebody presses.
    void AwardAndRelease(FishEntry fish)
    {
        // Two presses can queue two questions. After the first yes `Fish` is null, so the second
        // yes ends here.
        if (Fish != fish)
            return;
        // Cleared before anything is paid, so that Decide does not settle the same fish again if
        // the player leaves during the payment.
        Fish = null;
        group.Interactable = false;
        EndFireworks();
        lake.Input.Get<FishCaughtPhase>()!.LetGo();
        var award = SaveGame.Tidehaul.GetAwardForImmediateThrowback(fish);
        // GoOn runs at once if there is no award or the payment does not come about; otherwise it
        // is handed to Pay as the step that follows.
        if (award == null || !CurrencyFlights.Pay(SaveGame, award, decision.ReleaseButton, Claim, then: GoOn))
            GoOn();

        bool Claim() => SaveGame.Tidehaul.ClaimAwardForImmediateThrowback(fish);

        // The HUD goes with this panel: the jar has time to answer the last coin first, and the fish to reach the water.
        void GoOn() => Later(DoPressNext, seconds: .8f);
    }

    /// Nothing happens when the slot is not free.
    public void KeepFish(int slot)
    {
        // The lesson hears of the attempt even when the slot turns out to be taken.
        SaveGame.Tutorials.Step(TutorialStep.FishKept, lake);
        if (Fish is not { } fish)
            DoPressNext();
        else if (SaveGame.Tidehaul.SaveFishForLaterRedemption(fish, lake.Game, slot))
        {
            // `Fish` is not cleared here, nor is the next step started: SlotFilled does both when
            // the slot reports that it is filled.
            InitializeSlots();
            decision.AnimateFishIntoPlace(slot);
            lake.Input.Get<FishCaughtPhase>()!.PutAway();
        }
    }

    /// <summary>
    /// Also serves as the answer when a dialog or an overlay over the panel has closed. It waits a
    /// second and calls DoPressNext again, so several covers in a row are waited out one by one.
    /// </summary>
    void SlotFilled(Notification? notification)
    {
        Fish = null;
        group.Interactable = false;
        Later(DoPressNext, TimeToSeeItKept);
    }

    /// Also while a screen lies over this one, when it has no time of its own.
    void Later(Action action, float seconds) =>
        ThreadingUtil.Instance.RunLater(
            () =>
            {
                // The panel may have been destroyed during the wait.
                if (this.Exists())
                    action();
            },
            seconds
        );

    /// Whatever lies over the catch is looked at first.
    public void DoPressNext()
    {
        EndFireworks();
        // Drops the observer from an earlier call, so that repeated calls do not leave several
        // waiting for the same dialog.
        NotificationCenter.DefaultCenter.RemoveObserver(this, StaticDialog.HiddenNotification);
        // A dialog is waited for before an overlay. Only with neither in the way is the phase told
        // to go on.
        if (StaticDialog.ActiveStaticDialog.Exists())
            NotificationCenter.DefaultCenter.AddObserver(SlotFilled, StaticDialog.HiddenNotification);
        else if (Overlay.ActiveOverlay.OrNull() is { Owner: OverlaySceneController } overlay)
            overlay.AddOnDismissOverlayCallback(_ => SlotFilled(null));
        else
            PressNext();
    }

    void PressNext()
    {
        // A delayed call can arrive after Hide, and must not press a phase that is already over.
        if (Shown)
            lake.Input.Get<FishCaughtPhase>()!.PressedNext();
    }

    /// <summary>
    /// May be called repeatedly, as releasing, moving on and hiding each do; the cleared field
    /// makes the later calls do nothing.
    /// </summary>
    void EndFireworks()
    {
        legendaryFireworks?.Destroy();
        legendaryFireworks = null;
    }
}
