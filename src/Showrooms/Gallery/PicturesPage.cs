/*
 * Lays out captioned samples of what a picture can do: fill, tint, mirror, swap, stretch, fade and
 * be cut off. The samples stand still except for Filling, a small widget that changes its own
 * picture's fill on each update. Build makes one of these for each value of FillFrom.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>What pictures, groups and masks can do.</summary>
static class PicturesPage
{
    /// <summary>
    /// The caption of the first part lists the directions by hand, so it must follow the order of
    /// the enum's values. The frame is shown at two widths with the same Slices, which is what
    /// makes the unstretched corners visible. The mask sample needs a picture larger than its
    /// inset: 330 against 260 by 110.
    /// </summary>
    public static Widget Build() =>
        new Column(34)
        {
            Align = Align.Start,
            Pack = Align.Start,
            Children =
            {
                Gallery.Part(
                    "Filled from the left, the right, below, above, around",
                    new Row(30) { Enum.GetValues<FillFrom>().Select(static from => new Filling { Picture = { FillFrom = from } }) }
                ),
                Gallery.Part(
                    "Tint, mirrored, another in its place, any size",
                    new Row(34)
                    {
                        new Picture(Icons.FishTrophy, 110),
                        new Picture(Icons.FishTrophy, 110) { Colour = Palette.Gold },
                        new Picture(Icons.FishTrophy, 110) { Mirrored = true, Colour = Palette.Teal },
                        new Picture(Icons.FishTrophy, 110) { OverrideSprite = Icons.FishMissing },
                        new Picture(Icons.Silver, 40),
                        new Picture(Icons.Silver, 80),
                        new Picture(Icons.Silver, 130),
                        new Picture(Icons.Pearls, 130),
                    }
                ),
                new Row(60)
                {
                    Align = Align.Start,
                    Children =
                    {
                        Gallery.Part(
                            "A frame that keeps its corners",
                            new Row(24)
                            {
                                new Picture("shapes/frame") { Slices = 30, Size = new(110, 110) },
                                new Picture("shapes/frame")
                                {
                                    Slices = 30,
                                    Size = new(320, 110),
                                    Colour = Palette.Gold,
                                },
                            }
                        ),
                        Gallery.Part(
                            "Faded as one",
                            new Row(24) { new Button("Half", Face.Orange, Icons.Hook) { Components = { new Group { Opacity = .5f } } } }
                        ),
                        Gallery.Part(
                            "Cut off",
                            new Inset
                            {
                                Size = new(260, 110),
                                Components = { new Mask() },
                                Children = { new Picture("guide/happy", 330) { At = Place.Top(-50) } },
                            }
                        ),
                    },
                },
            },
        };

    /// <summary>A picture that empties and fills again.</summary>
    sealed class Filling : Inset
    {
        /// <summary>
        /// Needs no setter: Build's nested initialiser changes FillFrom on this very picture, after
        /// the constructor has run.
        /// </summary>
        public Picture Picture { get; } = new(Icons.SilverJar, 130);

        public Filling()
        {
            // A faint copy of the same size, added first so that it lies beneath and shows the
            // outline of what is still empty.
            Children.Add(new Picture(Icons.SilverJar, 130) { Colour = Colour.White.WithAlpha(.2f), At = Place.Center() });
            Children.Add(Picture);
        }

        /// <summary>
        /// Rises from 0 to 1 in 1 / .3, about 3.3 seconds, and falls back in the same time: at 5
        /// seconds the product is 1.5 and the fill .5. The shared clock keeps all the fillings in
        /// step.
        /// </summary>
        protected override void OnUpdate() => Picture.Fill = Maths.PingPong(Clock.UnscaledTime * .3f, 1);
    }
}
