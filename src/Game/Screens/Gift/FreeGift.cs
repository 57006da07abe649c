using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// A tag on a line under the HUD that offers a little money for a video, every few hours. It makes way for whatever covers the screen.
/// </summary>
public sealed class FreeGift : Column
{
    const string AdPoint = "freeGift",
        Source = "freeGift",
        Visible = "Visible",
        Line = "Line";

    /// <summary>Seconds before the tag appears for the first time.</summary>
    const float FirstDelay = 3;
    const float LineLength = 132,
        Away = 420;

    /// <summary>
    /// The distances of the tag from the left edge: in the margin, clear of cards and titles, or beside the globe's buttons,
    /// which have the margin. Over a catch the tag hangs at the right, because the name is on the left, and a tournament's
    /// panel has the right.
    /// </summary>
    const float InMargin = 128,
        BesideButtons = 312;

    static readonly Clip Gone = new(0) { { Line, Change.Active, (0, 0) } },
        Arriving =
            new(2.4f)
            {
                { Line, Change.Active, (0, 1) },
                { Line, Change.Y, (0, Away), (.4f, -12), (.6f, 0) },
                { Line, Change.Angle, (0, 0), (.4f, 9), (.85f, -7), (1.3f, 4), (1.8f, -2), (2.4f, 0) },
            },
        Leaving = new(.25f) { { Line, Change.Y, (0, 0), (.25f, Away) } };

    readonly Animator animator = new() { UnscaledTime = true };
    readonly Picture picture = new(Icons.Silver, 46);
    readonly Text amount = new("", 44);
    bool hasWaited;

    public FreeGift(HUDController owner)
        : base(0)
    {
        (Owner, Name, At) = (owner, "FreeGift", Place.TopLeft(InMargin, 0));
        var tag = new Card(2)
        {
            Radius = 22,
            Padding = new Edges(14, 10, 14, 16),
            Children =
            {
                new Note("Free gift", 28),
                new Row(10) { picture, amount },
                new Button("Watch", Face.Green, Icons.Video, GetFreeGift)
                {
                    Name = "Free gift",
                    Size = new(164, 52),
                    LabelSize = 30,
                },
                new RoundButton(Icons.Cross, Face.Red, Dismiss, radius: 20) { Name = "No gift", At = Place.On(1, 1, -4, -4) },
            },
        };
        Children.Add(
            new Column(0)
            {
                Name = Line,
                At = Place.Top(),
                Children = { new Cord(), tag },
            }
        );
        Components.Add(animator);
        animator.State("Gone", Gone);
        animator.State("Hanging", Arriving);
        animator.State("Leaving", Leaving);
        animator.Go("Gone", "Hanging", Visible);
        animator.Go("Hanging", "Leaving", "!" + Visible);
        animator.Go("Leaving", "Gone");
    }

    public HUDController Owner { get; }

    /// <summary>Whether the player has taken the gift or closed the tag, which then stays away until the next start.</summary>
    public bool Dismissed { get; set; }
    public SecureValue Amount { get; private set; }
    public CurrencyType Currency { get; private set; }
    public bool Initialized { get; private set; }

    /// <summary>Whether the wait before the tag's first appearance has begun.</summary>
    public bool DisplayedOnce { get; private set; }
    public bool IsVisible => animator.GetBool(Visible);

    SceneController? Screen => Owner.Owner.Owner.OrNull();

    protected override void OnStart() => CalculateAward();

    /// <summary>Shows the tag again, as on the water the HUD is hidden and shown between casts.</summary>
    protected override void OnEnable()
    {
        if (Initialized)
            Refresh();
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    public void CalculateAward()
    {
        var catalogue = VeveduZoz.Instance;
        var isPremium = catalogue.GetValue("FreeGift.PremiumChance", null, .1) >= GlobalRandom.Value;
        Currency = isPremium ? CurrencyType.Premium : CurrencyType.Basic;
        var least = catalogue.GetIntValue($"FreeGift.{Currency}.Min", null, isPremium ? 1 : 10);
        var most = catalogue.GetIntValue($"FreeGift.{Currency}.Max", null, isPremium ? 5 : 20);
        Amount = GlobalRandom.Range(least, most + 1);
        ShowAward();
    }

    /// <summary>Writes the award on the tag. One that is sliding away keeps its text.</summary>
    void ShowAward()
    {
        if (!IsVisible)
            (picture.Sprite, amount.Value) = (AwardPictures.Of(Currency), $"{(int)Amount}");
    }

    public void NewScene()
    {
        if (!Initialized)
            Listen();
        Initialized = true;
        FindPlace();
        Refresh();
    }

    public void FindPlace()
    {
        if (Screen is not OverlaySceneController)
            At = Screen is { UsesTopLeftCorner: true }
                ? Place.TopRight(InMargin, 0)
                : Place.TopLeft(Screen is GlobeMapController ? BesideButtons : InMargin, 0);
    }

    void Listen()
    {
        var center = NotificationCenter.DefaultCenter;
        center.AddObserver(OverlayAppeared, TutorialManager.TutorialBeganNotification);
        center.AddObserver(OverlayHid, TutorialManager.TutorialEndedNotification);
        center.AddObserver(OverlayAppeared, MessageQueue.WillDisplayMessageNotification);
        center.AddObserver(OverlayHid, MessageQueue.SuspendedNotification);
        center.AddObserver(OverlayAppeared, StaticDialog.ShownNotification);
        center.AddObserver(OverlayHid, StaticDialog.HiddenNotification);
        center.AddObserver(CurrencyTotalChanged, Vantor.Saving.Currency.CurrencySpentNotification);
        center.AddObserver(CurrencyTotalChanged, Vantor.Saving.Currency.CurrencyGainedNotification);
        center.AddObserver(CurrencyTotalChanged, AbstractSaveManager.DataDidReloadNotification);
    }

    void OverlayAppeared(Notification note)
    {
        if (note.UserInfo?.GetValueOrDefault(MessageQueue.MessageKey) is not InvisibleActionMessage)
            Hide();
    }

    void OverlayHid(Notification note) => Refresh();

    void CurrencyTotalChanged(Notification note) => Refresh();

    void Refresh()
    {
        if (Dismissed || OverlayVisible() || !CanClaim())
            Hide();
        else
            Display();
    }

    void Display()
    {
        if (!IsRunning)
            return;
        if (hasWaited)
        {
            ShowAward();
            animator.SetBool(Visible, true);
        }
        else if (!DisplayedOnce)
        {
            DisplayedOnce = true;
            Invoke(EndFirstWait, FirstDelay);
        }
    }

    void EndFirstWait()
    {
        hasWaited = true;
        Refresh();
    }

    void Hide() => animator.SetBool(Visible, false);

    public void Dismiss()
    {
        Hide();
        Dismissed = true;
    }

    /// <summary>Whether the player can take the gift. With a full purse they cannot, whatever it is.</summary>
    bool CanClaim() => Screen?.SaveGame is { } save && save.Schedule.FreeGiftAvailable() && !save.Currency.Basic.MaxedOut;

    bool OverlayVisible() =>
        MessageQueueManager.Instance.ActiveQueue != null
        || StaticDialog.ActiveStaticDialog != null
        || Screen is OverlaySceneController
        || Screen?.SaveGame.Tutorials.ActiveTutorial.Exists() == true;

    public void GetFreeGift()
    {
        if (Dismissed || Screen?.SaveGame is not { } saveGame)
            return;
        new AppIncentivizedVideoLoader(
            AdPoint,
            () =>
            {
                GiveGift(saveGame);
                Dismiss();
            }
        ).LoadVideo();
    }

    void GiveGift(SaveGame saveGame)
    {
        if (Dismissed || !saveGame.Schedule.FreeGiftAvailable() || saveGame.Currency.GetCurrency(Currency).MaxedOut)
            return;
        saveGame.GameData.Schedule.NoteFreeGift();
        MessageQueueManager.Instance.GameMessages.QueueAlert(
            $"You have received {Currency.ToString(Amount, shortStr: false)}! You sat through all of it.",
            null
        );
        var gift = new AwardData().AddCurrency(Currency, Amount);
        gift.ApplyAwards(saveGame, Source);
        AwardSoundManager.PlaySoundForClaimingAward(gift);
        saveGame.SaveNow();
        CalculateAward();
    }

    sealed class Cord : Graphic
    {
        public Cord() => Size = new(4, LineLength);

        protected override void Paint(Painter painter, Area area) =>
            painter.Line(new(area.Center.X, area.Top - 80), new(area.Center.X, area.Bottom), 3, Palette.Cream.WithAlpha(.8f));
    }
}
