/*
 * Shows one card of the daily prize, with a fish on its back and the prize on its face, and turns
 * it over. The dialog sets Fish, Payout and Index and enables the button; a press hands the card
 * to the dialog, which then calls Chosen. That starts the Tossing clip, whose marks call
 * ToggleResult, Celebrate and FinishedDisplay in this order, and the last of them runs the
 * dialog's callback. Cards that were not picked go through RevealMissedPrize and HideMissedPrize
 * instead and end face down, ready for another round.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>One card of the day's prize. The dialog moves it; its animator lifts and turns it.</summary>
public sealed class PickOneDialogOption : Column
{
    public static readonly Vector2 CardSize = new(310, 220);

    /// <summary>Seconds that lifting the card takes.</summary>
    public const float LiftTime = .4f;
    /// <summary>
    /// Seconds from lying flat to standing on edge, so a whole turn takes two of them.
    /// </summary>
    const float HalfTurn = .16f,
        ShowTime = 1.1f;
    const float LiftedScale = 1.9f;
    const string Lift = "Lift",
        Turn = "Turn";

    /// <summary>
    /// With the present times the card is up at .4 s, on its edge at .56 s, face up at .72 s and
    /// done at 1.82 s. The sides swap at .56 s because the card is then only .02 wide, which hides
    /// the change. Turning does the same in .32 s with its swap at .16 s, and serves both to reveal
    /// and to hide, since ToggleResult works in either direction.
    /// </summary>
    static readonly Clip Tossing =
            new(LiftTime + 2 * HalfTurn + ShowTime)
            {
                {
                    Lift,
                    Change.Scale,
                    (0, 1),
                    (LiftTime, LiftedScale - .2f),
                    (LiftTime + 2 * HalfTurn, LiftedScale + .1f),
                    (LiftTime + 3 * HalfTurn, LiftedScale)
                },
                { Lift, Change.Angle, (0, 0), (LiftTime / 2, 7), (LiftTime + HalfTurn, -5), (LiftTime + 3 * HalfTurn, 0) },
                { Turn, Change.ScaleX, (0, 1), (LiftTime, 1), (LiftTime + HalfTurn, .02f), (LiftTime + 2 * HalfTurn, 1) },
                { LiftTime + HalfTurn, nameof(ToggleResult) },
                { LiftTime + 2 * HalfTurn, nameof(Celebrate) },
                { LiftTime + 2 * HalfTurn + ShowTime, nameof(FinishedDisplay) },
            },
        Turning =
            new(2 * HalfTurn)
            {
                { Turn, Change.ScaleX, (0, 1), (HalfTurn, .02f), (2 * HalfTurn, 1) },
                { Turn, Change.ScaleY, (0, 1), (HalfTurn, 1.1f), (2 * HalfTurn, 1) },
                { HalfTurn, nameof(ToggleResult) },
            };

    readonly Card face = new(4)
    {
        At = Place.Fill(),
        Radius = 24,
        Padding = 12,
        IsFlat = true,
        Shown = false,
    };
    readonly AwardPictures pictures = new(96);
    readonly Sticker topPrize = new("Top prize", Face.Gold, 26) { At = Place.On(.2f, .93f) };
    readonly Note extras = new("", 26) { Wrap = false, ShrinkToFit = true };
    readonly Particles sparks = new("shapes/spark")
    {
        Colours = [Palette.Gold, Palette.Amount, Palette.Cream],
        Speed = (700, 1500),
        Drag = 2.2f,
        Spin = (-200, 200),
        PictureSize = (26, 60),
        UnscaledTime = true,
        At = Place.On(.5f, .5f),
    };
    /// <summary>
    /// Set from Chosen until FinishedDisplay takes it, and null at other times.
    /// </summary>
    Action? callback;

    public PickOneDialogOption(string name, Action<PickOneDialogOption> picked)
        : base(0)
    {
        (At, Size) = (Place.On(0, 0), CardSize);
        // Starts disabled; the dialog enables the cards only once they may be picked.
        Button = new Back
        {
            Name = name,
            At = Place.Fill(),
            Interactable = false,
            IsFinal = true,
            Pressed = () => picked(this),
            Children = { Icon },
        };
        InventoryResult.Add([InventoryIcon, InventoryName, extras]);
        InventoryIcon.Add(
            new Row(2)
            {
                At = Place.On(1.04f, .2f),
                Children =
                {
                    new Text("x", 34) { Colour = Palette.Rust },
                    InventoryAmount,
                },
            }
        );
        face.Add([pictures, LargeResult, SmallResult, InventoryResult, topPrize]);
        // The names of this column and the one around it must match the tracks of the clips. Being
        // nested, they let the squeeze of the turn add to the scale and tilt of the lift. The
        // sparks stay outside both, so neither changes them.
        var turn = new Column(0)
        {
            Name = Turn,
            At = Place.Fill(),
            Children = { Button, face },
        };
        Children.Add([
            sparks,
            new Column(0)
            {
                Name = Lift,
                At = Place.Fill(),
                Children = { turn },
            },
        ]);
        Components.Add(Animator);
        // Runs on unscaled time like the animator, so that the dialog's move to the centre and the
        // clip's lift, both LiftTime long, stay in step.
        Components.Add(new ActionRunner { UnscaledTime = true });

        Animator.State("FaceDown");
        Animator.State("Picked");
        Animator.State("Tossed", Tossing);
        Animator.State("Revealed", Turning);
        Animator.State("Hiding", Turning);
        Animator.Go("FaceDown", "Picked", "PickedOne");
        Animator.Go("Picked", "Tossed", "Toss");
        Animator.Go("FaceDown", "Revealed", "Reveal");
        Animator.Go("Revealed", "Hiding", "Hide");
        // Names no trigger, so the card gets back to FaceDown without a further call and can be
        // picked or revealed again.
        Animator.Go("Hiding", "FaceDown");
    }

    /// <summary>The picture of the fish on the card's back.</summary>
    public Picture Icon { get; } = new() { At = Place.Fill(new Edges(38, 40, 38, 40)) };
    public Text LargeResult { get; } = new("", 52) { Wrap = false, ShrinkToFit = true };
    public Text SmallResult { get; } = new("", 32) { Size = new(CardSize.X - 30, 84), ShrinkToFit = true };
    public Column InventoryResult { get; } = new(0);
    public Picture InventoryIcon { get; } = new() { Size = new(200, 112) };
    public Text InventoryAmount { get; } = new("", 48) { Colour = Palette.Rust, Wrap = false };
    public Text InventoryName { get; } =
        new("", 36)
        {
            Width = CardSize.X - 30,
            Wrap = false,
            ShrinkToFit = true,
        };
    public Button Button { get; }
    public Animator Animator { get; } = new() { UnscaledTime = true };

    /// <summary>The luck value that made the card's prize, and is used up when it is picked.</summary>
    public int Index
    {
        get;
        set
        {
            // The value is stored first because IsBig reads Index.
            field = value;
            face.Selected = topPrize.Shown = IsBig;
        }
    }
    public bool AlreadyChosen { get; private set; }

    /// <summary>Whether the card's prize is the big one of the day.</summary>
    public bool IsBig => PickOnePrizes.SizeOf(Index) == PickOnePrizes.Big;

    public Fish? Fish
    {
        get;
        set
        {
            // The icon is loaded only when the species changes, so dealing the same one again
            // costs nothing.
            if (value != field)
                value?.LoadIcon(Icon);
            field = value;
        }
    }

    public AwardData Payout
    {
        get;
        set
        {
            field = value;
            ShowPrize(value);
        }
    } = [];

    void ShowPrize(AwardData prize)
    {
        // Only the first inventory item gets the big picture and name; the other entries are
        // listed in extras.
        var thing = prize.GetInventory().FirstOrDefault();
        if (thing != null)
        {
            var item = AwardPictures.ItemOf(thing);
            item?.LoadIcon(InventoryIcon);
            (InventoryName.Value, InventoryAmount.Value) = (item?.Name ?? "", $"{(int)thing.Amount}");
            extras.Value = "+ " + new AwardData().AddRange(prize.Where(entry => entry != thing)).GetList(", ", includeNothing: false);
            extras.Shown = prize.Count > 1;
        }
        // A prize that is a single sum of currency gets its short form, and other prizes get one
        // line per entry. Both labels take the same text, as just one of them can be shown.
        SmallResult.Value = LargeResult.Value = prize is [AwardEntryCurrency money]
            ? money.Type.ToString(money.Amount, shortStr: true)
            : prize.GetList("\n", includeNothing: true);
        pictures.Show(thing == null ? prize : null);
        (InventoryResult.Shown, pictures.Shown) = (thing != null, thing == null);
        // An item hides both labels. Without one, a lone sum of coins is shown large, while two
        // entries, or one that expires, go to the small label, which has room for more lines.
        SmallResult.Shown = thing == null && (prize.Count > 1 || prize.OfType<AwardEntryExpirable>().Any());
        LargeResult.Shown = thing == null && !SmallResult.Shown;
    }

    public void SwapPrizeWith(PickOneDialogOption other)
    {
        // The right side is read in full before the first setter runs, so no value is lost, and
        // the setters redraw both cards. Payout and Index move together because the dialog reports
        // Index as used when it pays Payout. The shuffle may draw the card itself, which then
        // keeps its prize.
        if (other != this)
            (Payout, Index, other.Payout, other.Index) = (other.Payout, other.Index, Payout, Index);
    }

    public void SetEnabled(bool enabled) => Button.Interactable = enabled;

    /// <summary>Turns the chosen card. The callback runs when the prize was shown for long enough.</summary>
    public void Chosen(Action finished)
    {
        (callback, AlreadyChosen) = (finished, true);
        SoundManager.PlaySound(SoundEffect.LevelUpItemReveal1);
        // Both triggers are set at once: the first leads to Picked, the second from there on to
        // Tossed.
        Animator.SetTrigger("PickedOne");
        Animator.SetTrigger("Toss");
    }

    public void RevealMissedPrize()
    {
        // A chosen card already shows its prize, and another turn would hide it.
        if (!AlreadyChosen)
            Animator.SetTrigger("Reveal");
    }

    public void HideMissedPrize() => Animator.SetTrigger("Hide");

    /// <summary>Swaps the card's sides. The clips call it when the card stands on its edge.</summary>
    public void ToggleResult() => (face.Shown, Button.Shown) = (Button.Shown, face.Shown);

    public void Celebrate()
    {
        // Runs when the face has fully turned to the player, so sound and sparks do not give the
        // prize away early.
        sparks.Emit(IsBig ? 110 : 36);
        AwardSoundManager.PlaySoundForClaimingAward(Payout);
    }

    public void FinishedDisplay()
    {
        // The callback is cleared before it runs, so a second call does nothing and the prize is
        // paid once per pick.
        var finished = callback;
        callback = null;
        finished?.Invoke();
    }

    /// <summary>The card's back, which looks the same whether it can be picked or not.</summary>
    sealed class Back : Button
    {
        protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
        {
            // Paints with a fixed blue and leaves the given face unused, which keeps the look the
            // same in each state. Only the press shows, sinking the card by at most 5.
            painter.Slab(area, 24, Face.Blue, 7, Math.Min(sunk, 5), glow, onPaper: false);
            painter.Fill(area.Shrunk(20), 14, new Gradient(Palette.Mist, Palette.Glass));
            painter.Ring(area.Shrunk(14), 18, 6, Palette.Cream);
        }
    }
}
