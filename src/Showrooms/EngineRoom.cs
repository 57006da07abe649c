/*
 * Fills a pond with up to 2000 swimming fish and shows beside it what a frame costs. The buttons
 * call Add and Remove, which work on the shoal queue, while each Swimmer moves its picture in a
 * routine and reports its own end through a callback. OnUpdate feeds the chart each frame and
 * writes the texts twice a second. The texts are found by name in values, which Line fills while
 * the panel is built, so the panel must exist before the first update.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A pond of objects: fish are created, swim by a routine, fall asleep and are destroyed, beside what each frame costs.</summary>
public sealed class EngineRoom : Component
{
    const int FirstShoal = 24,
        MostFish = 2000;
    const float TextsEvery = .5f;
    static readonly string[] Species = ["yellowperch", "northernpike", "rainbowtrout", "bluegillsunfish", "koicarp", "redbelliedpiranha"];

    readonly Water water = new() { Size = new(1160, 860) };
    readonly FrameChart chart = new() { Size = new(500, 130) };
    /// <summary>
    /// Keyed by the names listed in BuildPanel. OnUpdate looks up the same names, so a name changed
    /// in one place only would throw there.
    /// </summary>
    readonly Dictionary<string, Text> values = [];
    /// <summary>
    /// The fish not yet told to leave, oldest first. One that is shrinking away is no longer in
    /// here but still counts as alive.
    /// </summary>
    readonly Queue<Swimmer> shoal = new();
    int created,
        destroyed;
    float textsIn;

    public static void Build(Scene scene)
    {
        var room = new EngineRoom();
        var canvas = new Canvas("Engine")
        {
            Components = { room },
            Children =
            {
                new Backdrop(),
                new TopBar("Engine"),
                new Row(36)
                {
                    At = Place.Center(0, -46),
                    Align = Align.Start,
                    Children = { room.water, room.BuildPanel() },
                },
            },
        };
        scene.Add(canvas);
    }

    Widget BuildPanel() =>
        new Card(18)
        {
            Width = 560,
            Height = 860,
            Pack = Align.Start,
            Children =
            {
                new Heading("One frame"),
                chart,
                new Grid(2, 4)
                {
                    CellSize = new(248, 44),
                    Children = { new[] { "Frame", "Game code", "New memory", "Alive", "Awake", "Created", "Destroyed" }.SelectMany(Line) },
                },
                new Row(16)
                {
                    new Button("Add 20", Face.Green, Icons.Plus, () => Add(20)) { Size = new(242, 80), LabelSize = 35 },
                    new Button("Remove 20", Face.Red, Icons.Minus, () => Remove(20)) { Size = new(242, 80), LabelSize = 35 },
                },
                new Switch("Asleep", false, SetAsleep),
                new Row(18)
                {
                    new Text("Speed", 34, Font.Body),
                    new Slider(1, 0, 3, value => Clock.TimeScale = value) { Name = "Speed", Width = 370 },
                },
            },
        };

    /// <summary>
    /// Gives two cells for a name, its label and its value, and stores the value's text as a side
    /// effect of being enumerated.
    /// </summary>
    IEnumerable<Widget> Line(string name)
    {
        yield return new Text(name, 34, Font.Body) { Align = TextAlign.Left };
        yield return values[name] = new Text("", 36) { Align = TextAlign.Right };
    }

    protected override void OnStart() => Add(FirstShoal);

    /// <summary>
    /// The time scale is global, so the slider's setting would otherwise last beyond this room.
    /// </summary>
    protected override void OnDestroy() => Clock.TimeScale = 1;

    void Add(int count)
    {
        // Stops early at the limit: with 1990 fish in the shoal, Add(20) makes 10.
        for (; count > 0 && shoal.Count < MostFish; count--)
        {
            // The running count goes through the species in turn, so the seventh fish is of the
            // first species again.
            var picture = new Picture(ItemPictures.Find(Species[created++ % Species.Length]));
            // Half the water less a margin: (580, 430) - (120, 90) lets a fish roam 460 to either
            // side and 340 up and down.
            var fish = new Swimmer(picture, water.Size / 2 - new Vector2(120, 90), () => destroyed++);
            picture.Components.Add(fish);
            shoal.Enqueue(fish);
            water.Add(picture);
        }
    }

    void Remove(int count)
    {
        // A fish leaves the queue at once, so it cannot be removed twice, but its object lives on
        // until it has shrunk. An empty queue ends the loop.
        for (; count > 0 && shoal.TryDequeue(out var oldest); count--)
            oldest.Leave();
    }

    void SetAsleep(bool asleep)
    {
        // A disabled fish keeps its routine, which checks IsRunning and holds its place until it
        // is enabled again.
        foreach (var fish in shoal)
            fish.Enabled = !asleep;
    }

    protected override void OnUpdate()
    {
        // Comes before the early return, so that the chart gets every frame and not only those in
        // which the texts change.
        chart.Add((float)GameLoop.LastFrameMilliseconds);
        // Unscaled, so the texts go on changing when the speed is set to 0.
        textsIn -= Clock.UnscaledDeltaTime;
        if (textsIn > 0)
            return;
        textsIn = TextsEvery;
        // The values are those of the frame before. These texts are the only thing that allocates here.
        values["Frame"].Value = $"{Clock.UnscaledDeltaTime * 1000:0.0} ms";
        // Usual copies and sorts all the samples each time it is read, so it belongs here, behind
        // the wait, and not in the part that runs each frame.
        values["Game code"].Value = $"{chart.Usual:0.00} ms";
        values["New memory"].Value = $"{GameLoop.LastFrameAllocations:N0} B";
        values["Alive"].Value = $"{created - destroyed:N0}";
        values["Awake"].Value = $"{shoal.Count(static fish => fish.IsRunning):N0}";
        values["Created"].Value = $"{created:N0}";
        values["Destroyed"].Value = $"{destroyed:N0}";
    }

    /// <summary>Moves its picture to one random place after the other.</summary>
    sealed class Swimmer(Picture picture, Vector2 reach, Action gone) : Component
    {
        /// <summary>
        /// One number for how near the fish is: it sets height, speed, colour and bobbing together.
        /// At .45 a fish is 49.5 high, at 1 it is 110.
        /// </summary>
        readonly float depth = GlobalRandom.Range(.45f, 1);
        bool isLeaving;

        /// <summary>
        /// Only sets a flag; Live sees it, breaks off the current stretch and shrinks the fish.
        /// </summary>
        public void Leave() => isLeaving = true;

        Vector2 Anywhere() => new(GlobalRandom.Range(-reach.X, reach.X), GlobalRandom.Range(-reach.Y, reach.Y));

        protected override void OnCreate()
        {
            picture.LikedHeight = 110 * depth;
            // What is farther away takes on the colour of the water.
            picture.Colour = Colour.Lerp("#5FA9AE", Colour.White, depth * depth).WithAlpha(0);
            picture.At = Place.Center();
            // Placed before the first stretch, because Live starts from wherever the picture is.
            picture.Box.Position = Anywhere();
        }

        protected override void OnStart() => StartRoutine(Live());

        /// <summary>
        /// Counts the fish as destroyed only when its component really goes, not when it is told to
        /// leave.
        /// </summary>
        protected override void OnDestroy() => gone();

        IEnumerator Live()
        {
            while (!isLeaving)
            {
                // The start is read back from the picture, bobbing included, so a new stretch
                // begins without a jump.
                var (from, to) = (picture.Box.Position, Anywhere());
                // A distance of 300 takes 2.4 seconds at depth 1 and 4.4 at depth .5. The added .4
                // also keeps the time above zero when both places are the same, as it is divided
                // by below.
                var seconds = (to - from).Length() / (150 * depth) + .4f;
                picture.Mirrored = to.X < from.X;
                // Time stands still while the fish sleeps, but the loop still runs each frame and
                // so notices Leave.
                for (var time = 0f; time < seconds && !isLeaving; time += IsRunning ? Clock.DeltaTime : 0)
                {
                    if (IsRunning)
                        Swim(from, to, time, time / seconds);
                    yield return null;
                }
            }
            // Unscaled and without a look at IsRunning, so fish can be removed while asleep or at
            // speed 0. From full size this takes about .23 seconds.
            for (; picture.Scale > .1f; picture.Scale -= Clock.UnscaledDeltaTime * 4)
                yield return null;
            Object.Destroy();
        }

        void Swim(Vector2 from, Vector2 to, float time, float way)
        {
            picture.Box.Position = Vector2.Lerp(from, to, Maths.SmoothStep(0, 1, way)) + new Vector2(0, MathF.Sin(time * 3) * 7 * depth);
            picture.Tilt = MathF.Sin(time * 5) * 3;
            // OnCreate sets the alpha to 0; at 2 per second the fish is fully visible after half a
            // second of swimming.
            picture.Colour = picture.Colour.WithAlpha(MathF.Min(1, picture.Colour.A + Clock.DeltaTime * 2));
        }
    }

    /// <summary>Deep water with light from above.</summary>
    sealed class Water : Graphic
    {
        static readonly Gradient Colours = new("#8FD6CF", "#3C97A4", "#15566F", .4f),
            Light = new(Palette.Cream.WithAlpha(.3f), Palette.Cream.WithAlpha(0));

        protected override void Paint(Painter painter, Area area)
        {
            painter.DropShadow(area, 36, large: true);
            painter.Fill(area, 36, Colours);
            for (var ray = 0; ray < 5; ray++)
            {
                // The rays stand at .14, .32, .5, .68 and .86 of the width, and each sways up to
                // 30 to either side, out of step with its neighbours.
                var x = area.Left + area.Width * (.14f + ray * .18f) + MathF.Sin(Clock.Time * .4f + ray * 2) * 30;
                // The remainder mixes the lengths: .55, .69, .83, .62 and .76 of the height, from
                // left to right.
                var length = area.Height * (.55f + ray * 2 % 5 * .07f);
                painter.Shadow(new Area(x - 40, area.Top - length - 70, 80, length), 40, 26, Light);
            }
            painter.Ring(area, 36, 5, Palette.Cream.WithAlpha(.55f));
        }
    }

    /// <summary>The last frames as bars; the line is at a hundredth of a second.</summary>
    sealed class FrameChart : Graphic
    {
        const int Frames = 120;
        /// <summary>
        /// Milliseconds at which a bar reaches full height; slower frames are cut off there.
        /// </summary>
        const float Highest = 10;
        readonly float[] times = new float[Frames],
            sorted = new float[Frames];
        /// <summary>
        /// Counts all samples ever added. Its remainder by Frames is the slot written next, which
        /// holds the oldest sample once the array is full.
        /// </summary>
        int next;

        public void Add(float milliseconds) => times[next++ % Frames] = milliseconds;

        /// <summary>The median of the frame times.</summary>
        public float Usual
        {
            get
            {
                times.CopyTo(sorted, 0);
                Array.Sort(sorted);
                // Slots not yet written are 0 and sort to the front, so the index counts from the
                // end. With 10 samples they lie at 110 to 119 and this reads 114, the fifth
                // smallest; with a full array it reads 59.
                return sorted[Frames - Math.Min(next, Frames) / 2 - 1];
            }
        }

        protected override void Paint(Painter painter, Area area)
        {
            painter.Fill(area, 16, Palette.Deep);
            var width = (area.Width - 24) / Frames;
            for (var i = 0; i < Frames; i++)
            {
                // Starts at the oldest slot, so time runs from left to right and the newest frame
                // is at the right edge.
                var part = Maths.Clamp01(times[(next + i) % Frames] / Highest);
                // With Highest at 10, green is below 3 ms, gold below 7 ms and red the rest.
                var face =
                    part < .3f ? Face.Green
                    : part < .7f ? Face.Gold
                    : Face.Red;
                // A frame of 0 still gets a bar 2 high. A full one is the area's height less 20,
                // which leaves 10 free above and below.
                painter.Fill(
                    new Area(area.Left + 12 + i * width, area.Bottom + 10, width - 1, 2 + (area.Height - 22) * part),
                    1,
                    face.Colours
                );
            }
        }
    }
}
