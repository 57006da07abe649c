/*
 * Builds a screen of exhibits, each a picture, card or sticker with a button below it that plays
 * effects on it. Build makes the room component, and MakeShelves fills two rows through Exhibit,
 * Sign, Redemption and Sequence, which differ in how they start and stop their effects. All four
 * end in Shelf, which lays out the exhibit and adds its action to the shared plays list. "Play
 * all" walks that list, so it runs the same actions as the single buttons.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Each kind of effect package alone, then the game's effects, on a coin, a lock and a card.</summary>
public sealed class EffectPackagesRoom : Component
{
    /// <summary>
    /// Seconds between switching the lift on and the burst that ends it.
    /// </summary>
    const float LiftTime = .5f;

    /// <summary>
    /// One whole turn from 0 to 360 in .8 seconds, so the card ends the way it began.
    /// </summary>
    static readonly Clip Flip = new(.8f) { { "", Change.Flip, (0, 0), (.8f, 360) } };

    /// <summary>
    /// Shelf fills this while the widgets are built; "Play all" reads it only when pressed, so it
    /// then holds every exhibit.
    /// </summary>
    readonly List<Action> plays = [];

    public static void Build(Scene scene)
    {
        EffectStage.Require();
        var room = new EffectPackagesRoom();
        // The backdrop has its own canvas, one order below EffectStage.UnderOrder, to leave that
        // order free above it.
        scene.Add(new Canvas("Backdrop", EffectStage.UnderOrder - 1) { new Backdrop() });
        scene.Add(new Canvas("EffectPackages") { Components = { room }, Children = { new TopBar("Effect packages"), room.MakeShelves() } });
    }

    Column MakeShelves() =>
        new(36)
        {
            At = Place.Center(0, -50),
            Children =
            {
                new Row(20)
                {
                    Exhibit("Flash", Coin(), "SampleFlash"),
                    Exhibit("Particles", Coin(), "SampleParticles"),
                    Exhibit("Shake", Lock(), "SampleShake"),
                    Exhibit("Pulse", Coin(), "SamplePulse"),
                    Exhibit("Move", Lock(), "SampleMove"),
                    Exhibit("Sound", Coin(), "SampleSound"),
                    Exhibit("Animation", Flipping(FishCard()), "SampleAnimation"),
                },
                new Row(20)
                {
                    Exhibit("Coin lands", Coin(), EffectLibrary.CoinLands),
                    Exhibit("Pearl lands", new Picture(Icons.Pearls, 100), EffectLibrary.PearlLands),
                    Sign(),
                    Exhibit(
                        "Together",
                        Flipping(FishCard()),
                        "SamplePulse",
                        "SampleMove",
                        "SampleShake",
                        "SampleParticles",
                        "SampleAnimation"
                    ),
                    Redemption(),
                    Sequence(),
                },
                new Button("Play all", Face.Orange, Icons.Play, () => plays.ForEach(play => play())),
            },
        };

    static Picture Coin() => new(Icons.Silver, 110);

    static Picture Lock() => new(Icons.Lock, 110) { Colour = Palette.Gold };

    static Card FishCard() =>
        new(0)
        {
            Padding = 18,
            Radius = 22,
            IsFlat = true,
            Children = { new Picture(Icons.Fish, 90) },
        };

    /// <summary>
    /// The card rests in "Still", which has no clip. "Activate" leads to "Flips" from any state, so
    /// the trigger does not depend on where the animator stands.
    /// </summary>
    static Widget Flipping(Widget card)
    {
        var animator = new Animator();
        animator.State("Still");
        animator.State("Flips", Flip);
        animator.Go(Animator.Anywhere, "Flips", "Activate");
        card.Object.Add(animator);
        return card;
    }

    /// <summary>
    /// The controllers are made once, here, and captured by the action; each press triggers the
    /// same ones again. Several names, as in "Together", start in one go.
    /// </summary>
    Panel Exhibit(string name, Widget anchor, params string[] effects)
    {
        var controllers = Array.ConvertAll(effects, effect => EffectLibrary.AddTo(anchor, effect));
        return Shelf(name, anchor, () => Array.ForEach(controllers, controller => controller.TriggerAll()));
    }

    /// <summary>
    /// This effect is switched on, not triggered. The action has no matching switch-off, so AutoOff
    /// with its .8 seconds has to be set for the shaking to end.
    /// </summary>
    Panel Sign()
    {
        var sign = new Sticker("New");
        var shake = EffectLibrary.AddTo(sign, EffectLibrary.SignShakes);
        (shake.AutoOff, shake.AutoOffTime) = (true, .8f);
        return Shelf("Sign", sign, () => shake.ToggleAll(true));
    }

    /// <summary>
    /// Two effects in turn: a press switches the lift on, and half a second later Burst switches it
    /// off and triggers the burst.
    /// </summary>
    Panel Redemption()
    {
        var card = FishCard();
        var (lift, burst) = (EffectLibrary.Make(EffectLibrary.FishLifts), EffectLibrary.Make(EffectLibrary.FishBursts));
        var shelf = Shelf(
            "Redeem",
            card,
            () =>
            {
                lift.ToggleAll(true);
                Invoke(Burst, LiftTime);
            }
        );
        // Beside the card, so that their particles pass behind it.
        foreach (var effect in (SFXPackageController[])[lift, burst])
        {
            // The effects are siblings of the card, not its children, so they need to be told what
            // they belong to.
            effect.Anchor = card;
            // The parent is the column that Shelf puts the card in, so Shelf must have run before
            // this loop; earlier, there would be no parent to add to.
            card.Object.Parent!.Add(effect.Object);
        }
        return shelf;

        void Burst()
        {
            lift.ToggleAll(false);
            burst.TriggerAll();
        }
    }

    Panel Sequence()
    {
        var padlock = Lock();
        return Shelf(
            "Sequence",
            padlock,
            () =>
            {
                // A press while the padlock is hidden does nothing. Otherwise it makes a new
                // sequence, whose callback shows the padlock again after 1.5 seconds and so makes
                // the exhibit playable once more.
                if (padlock.Shown)
                    EffectLibrary
                        .MakeSequence(EffectLibrary.LockBursts)
                        .Setup(padlock, this, _ => Invoke(() => padlock.Shown = true, 1.5f), null);
            }
        );
    }

    /// <summary>
    /// Every exhibit passes through here, which is what puts it on "Play all". The anchor's own
    /// placement is overwritten with the centre.
    /// </summary>
    Panel Shelf(string name, Widget anchor, Action play)
    {
        plays.Add(play);
        anchor.At = Place.Center();
        // The width of 244 less a padding of 16 on both sides leaves 212, the width of the column
        // and the button; change them together.
        return new Panel(12)
        {
            Width = 244,
            Padding = 16,
            Children =
            {
                new Column(0) { Size = new(212, 230), Children = { anchor } },
                new Button(name, Face.Blue, pressed: play)
                {
                    Size = new(212, 72),
                    Padding = 0,
                    LabelSize = 30,
                },
            },
        };
    }
}
