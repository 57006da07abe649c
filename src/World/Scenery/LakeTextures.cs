/*
 * Computes the lakes' shared pictures from noise and from random numbers with fixed seeds. Each
 * picture, or group of pictures made together, sits behind a Lazy: the first reader paints it, and
 * other threads that ask meanwhile wait for the same result. Prepare forces the common ones early,
 * and Share then hands the grain, ripple and first caustics textures to the shaders; without
 * Prepare, Share paints them itself. Most painters only give a colour for a pixel to Paint, which
 * runs the rows in parallel, while the light nets run one moment per task.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The few pictures that all lakes share, painted once.</summary>
static class LakeTextures
{
    static readonly SharedTexture Grain = new("noise"),
        LandGrain = new("landGrain"),
        Ripples = new("ripples");
    /// <summary>
    /// These three share one Lazy because two of them are made from the same grain, which is thus
    /// computed once and can be let go afterwards.
    /// </summary>
    static readonly Lazy<(Texture Grain, Texture LandGrain, Texture Ripples)> Fields = new(() =>
    {
        var grain = GrainPixels();
        return (PaintGrain(grain), PaintLandGrain(grain), PaintRipples());
    });
    /// <summary>
    /// Prepare leaves out StrataRock and Foam, so these two are painted by whoever first asks for
    /// them.
    /// </summary>
    static readonly Lazy<Texture> CloudHeaps = new(PaintClouds),
        StrataRock = new(PaintStrata),
        Drops = new(PaintDrops),
        Foam = new(PaintWhiteWater);

    public static Texture Clouds => CloudHeaps.Value;
    public static Texture Strata => StrataRock.Value;

    /// <summary>
    /// The drops on the camera's lens: how they bend the picture (red, green), their light (blue), where they are (alpha).
    /// </summary>
    public static Texture LensDrops => Drops.Value;

    /// <summary>Streaks of foam that run along v.</summary>
    public static Texture WhiteWater => Foam.Value;

    static readonly Lazy<Texture[]> LightNets = new(PaintLightNets);

    /// <summary>The net of light that waves throw on the floor, from moment to moment; the last leads back to the first.</summary>
    public static Texture[] Caustics => LightNets.Value;

    /// <summary>Hands the shared fields to the shaders.</summary>
    public static void Share()
    {
        (Grain.Texture, LandGrain.Texture, Ripples.Texture) = Fields.Value;
        SunLight.Show(Caustics[0]);
    }

    /// <summary>Paints what every lake needs; for a thread that has the time.</summary>
    public static void Prepare() => _ = (Fields.Value, LightNets.Value, CloudHeaps.Value, Drops.Value);

    /// <summary>
    /// The colour function is called from several threads at once and in no fixed order, so it may
    /// only read what it captures. Each row writes its own stretch of bytes, which is why no lock
    /// is needed.
    /// </summary>
    static Texture Paint(int width, int height, TextureUse use, Func<int, int, Vector4> colour)
    {
        var pixels = new byte[width * height * 4];
        Parallel.For(
            0,
            height,
            y =>
            {
                for (var x = 0; x < width; x++)
                {
                    var (r, g, b, a) = Rgba.From(colour(x, y));
                    var at = (y * width + x) * 4;
                    (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = (r, g, b, a);
                }
            }
        );
        return new Texture(width, height, pixels, use);
    }

    const int GrainSize = 256;

    static float[] GrainPixels()
    {
        var pixels = new float[GrainSize * GrainSize];
        Parallel.For(
            0,
            pixels.Length,
            at =>
            {
                // One index runs over the whole picture: 300 is column 44 of row 1.
                var (x, y) = (at % GrainSize / (float)GrainSize, at / GrainSize / (float)GrainSize);
                float sum = 0,
                    part = .5f;
                // Five layers of noise, with periods from 4 to 64 and each half as strong as the
                // one before. The strengths add up to .969, so dividing by .97 brings the sum back
                // to about 0 to 1.
                for (int i = 0, period = 4; i < 5; i++, period *= 2, part *= .5f)
                    sum += part * Noise.Smooth(x * period, y * period, i + 3, period);
                pixels[at] = sum / .97f;
            }
        );
        return pixels;
    }

    static Texture PaintGrain(float[] grain) =>
        Paint(
            GrainSize,
            GrainSize,
            new TextureUse(Repeat: true, Mipmaps: true),
            (x, y) => new Vector4(new Vector3(grain[y * GrainSize + x]), 1)
        );

    /// <summary>The grain and, four times as large, the grain again, in equal parts: land looks both up at once.</summary>
    static Texture PaintLandGrain(float[] grain)
    {
        const int times = 4;
        // At repeats the small grain four times across, while Between stretches it once over the
        // whole. The halves line up pixel centres: column 0 looks at -.375, which blends column
        // 255 with column 0 and so hides the seam.
        return Paint(
            GrainSize * times,
            GrainSize * times,
            new TextureUse(Repeat: true, Mipmaps: true),
            (x, y) => new Vector4(new Vector3((At(x, y) + Between((x + .5f) / times - .5f, (y + .5f) / times - .5f)) / 2), 1)
        );

        // The mask wraps an index only because GrainSize is a power of two; it serves negative
        // ones too, as -1 becomes 255.
        float At(int x, int y) => grain[(y & GrainSize - 1) * GrainSize + (x & GrainSize - 1)];

        float Between(float x, float y)
        {
            // Floor is needed because a plain cast rounds towards zero: -.375 must give -1, or the
            // blend weight would turn negative.
            var (i, j) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
            return float.Lerp(float.Lerp(At(i, j), At(i + 1, j), x - i), float.Lerp(At(i, j + 1), At(i + 1, j + 1), x - i), y - j);
        }
    }

    /// <summary>Slopes of many small waves that repeat without a seam.</summary>
    static Texture PaintRipples()
    {
        const int size = 256;
        var random = new Random(4);
        var waves = new List<(int X, int Y, float Length, float Phase, float Height)>();
        for (var i = 0; i < 46; i++)
        {
            // Whole numbers of waves across and down make the picture repeat; the upper bound of
            // Next is left out, so they run from -9 to 9. Waves shorter than 1.5 are dropped,
            // which leaves 46 at most.
            var (x, y) = (random.Next(-9, 10), random.Next(-9, 10));
            var length = MathF.Sqrt(x * x + y * y);
            if (length >= 1.5f)
                waves.Add((x, y, length, random.NextSingle() * 6.28f, 1 / MathF.Pow(length, .55f)));
        }
        // All waves repeat within the picture, so one table of cosines serves them all.
        var cosines = new float[size * 4];
        for (var i = 0; i < cosines.Length; i++)
            cosines[i] = MathF.Cos(i * MathF.Tau / cosines.Length);
        return Paint(
            size,
            size,
            new TextureUse(Repeat: true, Mipmaps: true, Fades: true),
            (px, py) =>
            {
                var slope = Vector2.Zero;
                foreach (var (x, y, length, phase, height) in waves)
                {
                    // The table has four entries for a pixel, so a wave with X = 1 passes through
                    // its 1024 entries once in 256 pixels. The mask below wraps negative positions
                    // and needs that length to stay a power of two.
                    var at = (x * px + y * py) * 4 + (int)(phase / MathF.Tau * cosines.Length);
                    slope += new Vector2(x, y) * (cosines[at & cosines.Length - 1] * height / length);
                }
                // Flat water is stored as .5, so that slopes either way fit into a colour.
                return new Vector4(.5f + slope.X * .16f, .5f + slope.Y * .16f, 1, 1);
            }
        );
    }

    /// <summary>Follows rays of sunlight down through moving waves and counts where they arrive.</summary>
    static Texture[] PaintLightNets()
    {
        // The table must be a power of two for its mask and a multiple of the rays, as a step of
        // one ray is table / rays = 4 entries.
        const int moments = 40,
            size = 128,
            rays = 256,
            table = 1024;
        var random = new Random(11);
        var waves = new List<(int X, int Y, int Turns, int Phase, float Push)>();
        while (waves.Count < 20)
        {
            var (x, y) = (random.Next(-5, 6), random.Next(-5, 6));
            var length = MathF.Sqrt(x * x + y * y);
            // Turns is a whole number, 1 or 2 for these lengths, so that each wave is back at its
            // start after the last moment and the series closes.
            if (length is >= 1 and <= 5.2f)
                waves.Add((x, y, (int)MathF.Round(1.1f * MathF.Sqrt(length)), random.Next(table), .0105f / MathF.Pow(length, .75f)));
        }
        var sines = new float[table];
        for (var i = 0; i < table; i++)
            sines[i] = MathF.Sin(i * MathF.Tau / table);
        var pictures = new Texture[moments];
        Parallel.For(
            0,
            moments,
            moment =>
            {
                // Each moment counts into its own array, so the parallel tasks share only the
                // waves and the sines, which they read.
                var light = new float[size * size];
                for (var j = 0; j < rays; j++)
                for (var i = 0; i < rays; i++)
                {
                    var (u, v) = (i / (float)rays, j / (float)rays);
                    foreach (var (x, y, turns, phase, push) in waves)
                    {
                        // The slope is taken where the ray enters, at i and j, and not at the
                        // shifted u and v, so the order of the waves does not matter. At moment 10
                        // of 40, a wave with one turn has moved on by 256 entries, a quarter of
                        // the table.
                        var slope = sines[(x * i + y * j) * (table / rays) + phase + turns * moment * table / moments & table - 1] * push;
                        (u, v) = (u + x * slope, v + y * slope);
                    }
                    // The waves together shift a ray by less than a third of the picture. Adding
                    // one whole size therefore keeps the position positive, and the casts below
                    // round down.
                    var (px, py) = (u * size + size, v * size + size);
                    var (cx, cy) = ((int)px, (int)py);
                    var (fx, fy) = (px - cx, py - cy);
                    // The ray's light is split over the four nearest pixels with shares that add
                    // up to 1: fx = .25 and fy = .5 give .375, .125, .375 and .125. This smooths
                    // the net, and light that leaves one edge enters at the other.
                    light[(cy & size - 1) * size + (cx & size - 1)] += (1 - fx) * (1 - fy);
                    light[(cy & size - 1) * size + (cx + 1 & size - 1)] += fx * (1 - fy);
                    light[(cy + 1 & size - 1) * size + (cx & size - 1)] += (1 - fx) * fy;
                    light[(cy + 1 & size - 1) * size + (cx + 1 & size - 1)] += fx * fy;
                }
                // On average 4 rays reach a pixel. That much light gives (1 - .62) * 62, stored as
                // 23; below .62 of it the net is black, and from about 4.7 times as much it is
                // white.
                const float usual = (float)rays * rays / (size * size);
                pictures[moment] = new Texture(
                    size,
                    size,
                    Array.ConvertAll(light, rays => (byte)Math.Clamp((rays / usual - .62f) * 62, 0, 255)),
                    new TextureUse(Repeat: true, Mipmaps: true),
                    PixelFormat.Grey8
                );
            }
        );
        return pictures;
    }

    static Texture PaintWhiteWater() =>
        Paint(
            128,
            128,
            new TextureUse(Repeat: true, Mipmaps: true),
            (x, y) =>
            {
                float sum = 0,
                    part = .5f;
                // Each layer has more cells across than along, 10 to 4 at first, which draws the
                // noise out into streaks along v. Whole cell counts are doubled each time.
                for (int i = 0, across = 10, along = 4; i < 4; i++, across *= 2, along *= 2, part *= .55f)
                    sum += part * Noise.SmoothField(x / 128f, y / 128f, across, along, i + 8);
                return new Vector4(new Vector3(Maths.SmoothRamp(.22f, .78f, sum)), 1);
            }
        );

    static Texture PaintDrops()
    {
        const int size = 256;
        var random = new Random(23);
        var drops = new Vector3[46];
        // The cube favours small drops: radii run from 3 to 18, but half of them stay under 4.9.
        for (var i = 0; i < drops.Length; i++)
            drops[i] = new Vector3(random.Next(size), random.Next(size), 3 + 15 * MathF.Pow(random.NextSingle(), 3));
        return Paint(
            size,
            size,
            new TextureUse(Repeat: true),
            (px, py) =>
            {
                var colour = new Vector4(.5f, .5f, 0, 0);
                foreach (var drop in drops)
                {
                    // Drops hang, and so reach further down than up. The picture repeats without a seam.
                    var (x, y) = (Nearest(px - drop.X), Nearest(py - drop.Y));
                    // A drop of radius 10 reaches 10 pixels up and 15 down; after this scaling its
                    // rim lies at distance 1.
                    var (dx, dy) = (x / drop.Z, y / (drop.Z * (y > 0 ? 1.5f : 1)));
                    var far = MathF.Sqrt(dx * dx + dy * dy);
                    // Where drops overlap, the later one wins except near its own rim: over a
                    // fully covered pixel it must be at least .2 inside. Without this, its faint
                    // edge would cut a gap into the drop beneath.
                    if (far >= 1 || 1 - far < colour.W * .2f)
                        continue;
                    var glint = Maths.SmoothRamp(.34f, .10f, MathF.Sqrt((dx + .3f) * (dx + .3f) + (dy - .35f) * (dy - .35f)));
                    colour = new Vector4(
                        .5f + dx * .5f,
                        .5f + dy * .5f,
                        MathF.Max(glint, Maths.SmoothRamp(.75f, 1, far) * .35f),
                        Maths.SmoothRamp(1, .82f, far)
                    );
                }
                return colour;
            }
        );

        // Takes the shorter way round the repeating picture: 200 pixels away becomes -56.
        static float Nearest(float away) =>
            away > size / 2 ? away - size
            : away < -size / 2 ? away + size
            : away;
    }

    /// <summary>Three heaped clouds, one above the other: red is light, green is height, alpha is cover.</summary>
    static Texture PaintClouds()
    {
        const int width = 512,
            rows = 3,
            height = 171;
        var heaps = new Vector4[rows][];
        var random = new Random(17);
        for (var row = 0; row < rows; row++)
        {
            heaps[row] = new Vector4[110];
            var peak = random.Between(.35f, .65f);
            for (var i = 0; i < heaps[row].Length; i++)
            {
                var x = random.Between(.10f, .90f);
                // The heap is highest around the peak, with a small shoulder .25 to its left and a
                // low base everywhere. At the peak top is about .74, so balls there can sit as
                // high as .84.
                var top =
                    MathF.Exp(-MathF.Pow((x - peak) / .20f, 2)) * .62f + .16f * MathF.Exp(-MathF.Pow((x - peak + .25f) / .10f, 2)) + .12f;
                var y = .10f + random.NextSingle() * top;
                // A ball is kept as centre x, centre y, radius and a push to the front or back. X
                // is stretched by 3 because a row is about three times as wide as it is high,
                // which keeps the balls round.
                heaps[row][i] = new Vector4(
                    x * 3,
                    y,
                    random.Between(.040f, .125f) * (1.15f - y * .6f) * (.50f + top) * 1.25f,
                    random.Between(-.1f, .1f)
                );
            }
        }
        var light = Vector3.Normalize(new Vector3(-.45f, .75f, .35f));
        return Paint(
            width,
            rows * height,
            new TextureUse(Mipmaps: true),
            (px, py) =>
            {
                var (row, up) = (py / height, py % height / (height - 1f));
                // Each row spans 12.8 units of v and starts where the last one ends, so the three
                // clouds get different noise.
                var (u, v) = (px * 1.5f * .05f, (1 - up) * 256 * .05f + row * 12.8f);
                var x = px * 3f / width + (Noise.Fractal(u, v, 5, 4) - .47f) * .20f;
                var y = up + (Noise.Fractal(u + 40, v, 6, 4) - .47f) * .20f;
                // The tiny upward start keeps the normal from being zero where no ball is hit;
                // normalizing zero would give NaN.
                var normal = new Vector3(0, .001f, 0);
                var cover = 0f;
                foreach (ref readonly var ball in heaps[row].AsSpan())
                {
                    var (dx, dy) = (x - ball.X, y - ball.Y);
                    var inside = ball.Z * ball.Z - dx * dx - dy * dy;
                    if (inside < 0)
                        continue;
                    var front = MathF.Sqrt(inside);
                    cover = MathF.Max(cover, Maths.SmoothRamp(.05f, .42f, front / ball.Z));
                    // The weight grows so steeply that the foremost ball decides the normal, yet
                    // close ones still blend without a crease: .1 further forward counts about 30
                    // times as much.
                    normal += new Vector3(dx, dy, front) / ball.Z * MathF.Exp((front + ball.W) * 34);
                }
                // Cover fades out at the foot and the top of each row, so that filtering does not
                // bring a neighbouring cloud in.
                cover *= Maths.SmoothRamp(.03f, .16f, up) * Maths.SmoothRamp(.99f, .93f, up);
                var lit = Vector3.Dot(Vector3.Normalize(normal), light) * .5f + .5f;
                lit = Maths.SmoothRamp(.34f, .88f, lit * .72f + up * .45f + (Noise.Fractal(u * 1.2f, v * 1.2f, 9, 3) - .45f) * .25f);
                return new Vector4(lit, up, 0, cover);
            }
        );
    }

    /// <summary>Sandstone: layers, thin joints and dark streaks; half bright is neutral.</summary>
    static Texture PaintStrata() =>
        Paint(
            512,
            512,
            new TextureUse(Repeat: true, Mipmaps: true),
            (px, py) =>
            {
                var (u, v) = (px / 512f, py / 512f);
                // The same small shift bends the layers and the joints together, so that they stay
                // parallel.
                var wave = (Noise.SmoothField(u, v, 5, 4, 1) - .5f) * .022f;
                var (thick, middle, thin) = (
                    Noise.SmoothField(u, v + wave, 2, 13, 2),
                    Noise.SmoothField(u, v + wave, 4, 34, 3),
                    Noise.SmoothField(u, v + wave, 14, 90, 4)
                );
                // Few cells along v and many along u make upright streaks, the reverse of the
                // layers above.
                var streaks = Noise.SmoothField(u + .01f * middle, v, 26, 2, 6) * .6f + Noise.SmoothField(u, v, 60, 3, 7) * .4f;
                var crack = MathF.Abs(Noise.SmoothField(u + wave * .6f, v, 24, 5, 8) - .5f);
                // This is the distance from the middle of one of 19 bands, so it reaches 0 once in
                // each. The ramp below darkens it under .060, a line of about 3 pixels.
                var joint = MathF.Abs((v + wave + .006f * middle) * 19 % 1 - .5f);
                var colour = new Vector3(
                    1
                        + (thick - .5f) * .62f
                        + (middle - .5f) * .46f
                        + (thin - .5f) * .30f
                        + (Noise.SmoothField(u, v, 110, 128, 5) - .5f) * .16f
                );
                colour *= 1 - .34f * Maths.SmoothRamp(.060f, 0, joint) * Maths.SmoothRamp(.35f, .6f, thin);
                colour *= 1 - .38f * Maths.SmoothRamp(.030f, 0, crack) * Maths.SmoothRamp(.4f, .6f, streaks);
                colour = Vector3.Lerp(colour, colour * new Vector3(.60f, .52f, .60f), Maths.SmoothRamp(.56f, .78f, streaks) * .75f);
                colour = Vector3.Lerp(colour, colour * new Vector3(1.05f, 1.10f, 1.16f), Maths.SmoothRamp(.62f, .80f, thick));
                // A plain spot has a colour of 1; halving it leaves room for brighter stone up to
                // 2.
                return new Vector4(colour * .5f, 1);
            }
        );
}
