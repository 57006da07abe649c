/*
 * Shows two panels: a card moved by an Animator, and particles that fly over a panel. Buttons set
 * triggers and a switch sets a boolean, which pick the animator's next state; some clips send a
 * message at their end, which a listener on the same card writes into a note. In the other panel,
 * arriving coins raise the amount in a purse. All of it runs on unscaled time, so it doesn't
 * depend on the game's time scale.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Clips that a trigger, a boolean or a number sets off, and things that fly.</summary>
static class MotionPage
{
    /// <summary>
    /// Keys are pairs of time and value, and a message is a time, a method name and its argument.
    /// Pop, Shake and Flip end on the values of a card at rest. Flip has two keys at .3: it jumps
    /// from 90 to -90 while the card is edge-on, so the face is never seen mirrored. Return starts
    /// where Leave ends, at -120 and opacity 0, so the two join without a jump.
    /// </summary>
    static readonly Clip Rest = new(1),
        Pop = new(.35f) { { "", Change.Scale, (0, .7f), (.2f, 1.12f), (.35f, 1) }, { .35f, "Told", "Popped" } },
        Shake =
            new(.5f) { { "", Change.Angle, (0, 0), (.08f, 7), (.18f, -6), (.28f, 4), (.38f, -2), (.5f, 0) }, { .5f, "Told", "Shaken" } },
        Flip = new(.6f) { { "", Change.Flip, (0, 0), (.3f, 90), (.3f, -90), (.6f, 0) }, { .6f, "Told", "Flipped" } },
        Leave = new(.3f) { { "", Change.Y, (0, 0), (.3f, -120) }, { "", Change.Opacity, (0, 1), (.3f, 0) } },
        Return = new(.3f) { { "", Change.Y, (0, -120), (.3f, 0) }, { "", Change.Opacity, (0, 0), (.3f, 1) } };

    public static Widget Build() =>
        new Row(40)
        {
            Align = Align.Stretch,
            Pack = Align.Start,
            Children = { Clips(), Flights() },
        };

    /// <summary>Shows which messages the clips send.</summary>
    sealed class Listener(Text told) : Component
    {
        /// <summary>
        /// The clips call this by the name "Told", so renaming it means changing them too. Leave
        /// and Return send nothing, and the note then keeps its last text.
        /// </summary>
        public void Told(string what) => told.Value = what;
    }

    static Widget Clips()
    {
        var told = new Note("Nothing yet");
        var animator = new Animator { UnscaledTime = true };
        animator.State("Rest", Rest);
        // One name serves as state, trigger and button label, so the array of buttons below must
        // use the same names.
        foreach (var (name, clip) in new[] { ("Pop", Pop), ("Shake", Shake), ("Flip", Flip) })
        {
            animator.State(name, clip);
            // Can start from any state, even in the middle of another clip.
            animator.Go(Animator.Anywhere, name, name);
            // Without a condition, so the card goes back to rest by itself.
            animator.Go(name, "Rest");
        }
        animator.State("Gone", Leave);
        animator.State("Back", Return);
        // Switching Away on leads to Gone, where the card stays hidden. Switching it off makes
        // "!Away" true, which leads through Back to Rest.
        animator.Go(Animator.Anywhere, "Gone", "Away");
        animator.Go("Gone", "Back", "!Away");
        animator.Go("Back", "Rest");
        // Animator and listener must sit on the same object for the messages to arrive.
        var card = new Card(10)
        {
            Size = new(260, 300),
            Components = { animator, new Listener(told) },
            Children = { new Picture(Icons.FishTrophy, 130), new Heading("Perch", 48) },
        };
        return new Panel(22)
        {
            Children =
            {
                new Heading("Clips"),
                new Column { Size = new(480, 350), Children = { card } },
                new Row(16)
                {
                    new[] { "Pop", "Shake", "Flip" }.Select(name => new Button(name, Face.Blue, pressed: () => animator.SetTrigger(name))
                    {
                        LabelSize = 34,
                    }),
                },
                new Switch("Away", false, on => animator.SetBool("Away", on)),
                told,
            },
        };
    }

    static Widget Flights()
    {
        // Must match the purse's first text, since the purse is only written to when coins arrive.
        var balance = 1250;
        var purse = new Purse(Icons.SilverJar, "1,250", Palette.Cream) { At = Place.TopRight(30, 40) };
        // Needs the purse as its target, so it is made after it. The coins become a child of their
        // button and so set out from there. Each call of Arrived adds one: the first turns 1,250
        // into 1,251.
        var coins = new Particles(Icons.Silver)
        {
            Target = purse,
            Speed = (100, 420),
            Drag = 2,
            Lifetime = (.7f, 1.2f),
            Arrived = () => purse.Amount.Value = (++balance).ToString("N0"),
            UnscaledTime = true,
        };
        // Directions from 50 to 130 spread evenly about 90, straight up, and the negative gravity
        // brings the strips down again.
        var confetti = new Particles("shapes/strip")
        {
            Colours = [Palette.Gold, Palette.Red, Palette.Green, Palette.Teal, Palette.Pearl],
            Direction = (50, 130),
            Speed = (500, 1100),
            Gravity = new(0, -900),
            Drag = 1.2f,
            Spin = (-300, 300),
            Lifetime = (1.2f, 2.2f),
            PictureSize = (14, 30),
            UnscaledTime = true,
            At = Place.Bottom(120),
        };
        // Has a Rate and so flows by itself, while coins and confetti wait for Emit.
        var bubbles = new Particles("shapes/bubble")
        {
            Colour = Palette.Mist.WithAlpha(.7f),
            Rate = 7,
            Direction = (80, 100),
            Speed = (40, 110),
            PictureSize = (10, 34),
            Lifetime = (3, 5),
            UnscaledTime = true,
            At = Place.FillBottom((40, 10)),
        };
        // Later children are drawn over earlier ones, so bubbles rise behind the controls and
        // confetti falls in front. The mask cuts both off at the panel's edge.
        return new Panel(22)
        {
            Width = 860,
            Pack = Align.End,
            Components = { new Mask() },
            Children =
            {
                bubbles,
                new Heading("Flights") { At = Place.TopLeft(36, 36) },
                new Spinner(90) { At = Place.Center(0, 40) },
                purse,
                new Row(20)
                {
                    new Button("Coins", Face.Gold, Icons.Money, () => coins.Emit(20)) { Children = { coins } },
                    new Button("Confetti", Face.Orange, Icons.Star, () => confetti.Emit(90)),
                },
                confetti,
            },
        };
    }
}
