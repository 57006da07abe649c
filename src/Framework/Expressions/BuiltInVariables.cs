using Vantor.Engine;

namespace Vantor.Util;

public partial class EvaluatorVariables
{
    /// The store that every expression falls back to.
    public static EvaluatorVariables Instance { get; }

    static EvaluatorVariables()
    {
        Instance = new EvaluatorVariables();
        Instance.AddBuiltIns();
        FreshStart.Add(Instance.StartFresh);
    }

    void StartFresh()
    {
        reservedNames = null;
        contextValues = null;
        Clear();
        AddBuiltIns();
    }

    void AddBuiltIns()
    {
        Add("Time.BestGuess", () => SecondsSince1970(Clock.DeviceNow));
        Add("Time.GameTime", () => SecondsSince1970(Clock.DeviceNow));
        Add("Time.Time", () => Clock.Time);
        Add("Time.Delta", () => Clock.DeltaTime);

        Add("Math.PI", Math.PI);
        Add("Math.E", Math.E);
        Add("Math.Rad2Deg", 57.29577951308232);
        Add("Math.Deg2Rad", 0.017453292519943295);
        Add("Infinity", double.PositiveInfinity);
        Add("Epsilon", double.Epsilon);
        Add("MaxValue", double.MaxValue);
        Add("MinValue", double.MinValue);
        Add("NaN", double.NaN);
        Add("true", 1);
        Add("false", 0);

        Add("App.BuildNumber", App.BuildNumber);
        AddAppVersion(App.Version);
        // Rules of the catalogue select on it.
        Add("Android", 1);

        reservedNames = [.. this.Select(variable => variable.Key)];
    }

    void AddAppVersion(string version)
    {
        var parts = Array.ConvertAll(version.Split('.'), part => int.TryParse(part, out var number) ? number : 0);
        Array.Resize(ref parts, 3);
        Add("App.Version.Major", parts[0]);
        Add("App.Version.Minor", parts[1]);
        Add("App.Version.Bugfix", parts[2]);
        Add("App.Version.Code", parts[0] * 10000 + parts[1] * 100 + parts[2]);
    }

    static double SecondsSince1970(DateTime time) => (time - DateTime.UnixEpoch).TotalSeconds;
}
