/*
 * Creates the global variable store and fills it with the built-in values. Names added with a
 * lambda are computed at each read, the others are fixed when added. A fresh start empties and
 * refills the same Instance, so references to it stay good.
 */
using Vantor.Engine;

namespace Vantor.Util;

public partial class EvaluatorVariables
{
    /// <summary>The store that every expression falls back to.</summary>
    public static EvaluatorVariables Instance { get; }

    static EvaluatorVariables()
    {
        Instance = new EvaluatorVariables();
        Instance.AddBuiltIns();
        FreshStart.Add(Instance.StartFresh);
    }

    void StartFresh()
    {
        // Has to be null first: Clear spares reserved names, and adding them again would throw.
        reservedNames = null;
        contextValues = null;
        Clear();
        AddBuiltIns();
    }

    void AddBuiltIns()
    {
        Add("Time.BestGuess", () => TimeUtil.ToSecondsSince1970(TimeUtil.BestGuessCurrentDateTime));
        Add("Time.GameTime", () => TimeUtil.ToSecondsSince1970(GameTime.Now));
        Add("Time.Time", () => Clock.Time);
        Add("Time.Delta", () => Clock.DeltaTime);

        Add("Math.PI", Math.PI);
        Add("Math.E", Math.E);
        Add("Math.Rad2Deg", 57.29577951308232);
        Add("Math.Deg2Rad", 0.017453292519943295);
        Add("Infinity", double.PositiveInfinity);
        // The smallest positive double, not a rounding tolerance; MinValue below is the most
        // negative double, not the smallest positive.
        Add("Epsilon", double.Epsilon);
        Add("MaxValue", double.MaxValue);
        Add("MinValue", double.MinValue);
        Add("NaN", double.NaN);
        Add("true", 1);
        Add("false", 0);

        Add("App.BuildNumber", App.BuildNumber);
        AddAppVersion(App.Version);
        // The catalogue's rules ask for the platform.
        Add("Android", 1);

        // Must stay last: it reserves every name defined so far, and writing to one of those
        // throws from then on.
        reservedNames = [.. this.Select(variable => variable.Key)];
    }

    void AddAppVersion(string version)
    {
        var code = VersionUtil.ConvertToInt(version, out var major, out var minor, out var bugfix);
        Add("App.Version.Major", major);
        Add("App.Version.Minor", minor);
        Add("App.Version.Bugfix", bugfix);
        Add("App.Version.Code", code);
    }
}
