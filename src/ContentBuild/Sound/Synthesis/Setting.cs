using System.Globalization;

namespace Halvik.Content.Sound;

/// <summary>What the letters n, L and v in a recipe stand for: the note's frequency, its length in seconds and its strength.</summary>
readonly record struct Note(double Frequency, double Length, double Strength)
{
    public static readonly Note Middle = new(Pitch.MiddleC, 1, .8);
}

/// <summary>A product of numbers, note names and the letters n, L and v: "900*v", "n*2", "F#4".</summary>
readonly record struct Amount(double Factor, int N, int L, int V)
{
    public static Amount Parse(string text)
    {
        var factor = 1.0;
        var n = 0;
        var l = 0;
        var v = 0;
        foreach (var part in text.Split('*'))
            switch (part)
            {
                case "n":
                    n++;
                    break;
                case "L":
                    l++;
                    break;
                case "v":
                    v++;
                    break;
                default:
                    factor *=
                        part.Length > 0 && char.IsAsciiLetterUpper(part[0])
                            ? Pitch.Hertz(part)
                            : double.Parse(part, CultureInfo.InvariantCulture);
                    break;
            }
        return new Amount(factor, n, l, v);
    }

    public double For(in Note note) => Factor * Power(note.Frequency, N) * Power(note.Length, L) * Power(note.Strength, V);

    static double Power(double x, int exponent) =>
        exponent switch
        {
            0 => 1,
            1 => x,
            _ => Math.Pow(x, exponent),
        };
}

/// <summary>A value on its way through time. Between positive values it moves in equal ratios, as ears like it.</summary>
readonly struct Glide(double[] times, double[] values)
{
    public Glide(double steady)
        : this([0], [steady]) { }

    public bool IsSteady => values.Length == 1;

    public double At(double time)
    {
        if (values.Length == 1 || time <= times[0])
            return values[0];
        if (time >= times[^1])
            return values[^1];
        var i = 1;
        while (times[i] < time)
            i++;
        var t = (time - times[i - 1]) / (times[i] - times[i - 1]);
        var (a, b) = (values[i - 1], values[i]);
        return a > 0 && b > 0 ? a * Math.Pow(b / a, t) : a + (b - a) * t;
    }
}

/// <summary>The text behind a `key=`, read in the way that the key needs.</summary>
sealed class Setting(string text)
{
    Amount[]? list;
    (Amount[] Times, Amount[] Values)? path;

    public string Text => text;

    /// <summary>Numbers with commas between them, such as "1,2,3".</summary>
    public double[] List(in Note note)
    {
        list ??= [.. text.Split(',').Select(Amount.Parse)];
        var numbers = new double[list.Length];
        for (var i = 0; i < numbers.Length; i++)
            numbers[i] = list[i].For(note);
        return numbers;
    }

    public double Number(in Note note) => (list ??= [.. text.Split(',').Select(Amount.Parse)])[0].For(note);

    /// <summary>
    /// A value that may change over time: "400>900" goes from one to the other over `seconds`; "0:400,.1:900" names the times;
    /// "400" stays.
    /// </summary>
    public Glide Glide(in Note note, double seconds)
    {
        var (times, values) = path ??= ParsePath(text);
        var at = new double[values.Length];
        var to = new double[values.Length];
        for (var i = 0; i < at.Length; i++)
        {
            at[i] = times.Length > 0 ? times[i].For(note) : seconds * i / Math.Max(1, at.Length - 1);
            to[i] = values[i].For(note);
        }
        return new Glide(at, to);
    }

    static (Amount[], Amount[]) ParsePath(string text)
    {
        if (!text.Contains(':'))
            return ([], [.. text.Split('>').Select(Amount.Parse)]);
        var points = text.Split(',').Select(point => point.Split(':')).ToArray();
        return ([.. points.Select(point => Amount.Parse(point[0]))], [.. points.Select(point => Amount.Parse(point[1]))]);
    }
}
