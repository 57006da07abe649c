using Vantor.Engine;

namespace Halvik;

/// <summary>The objects that are active only while a setting has one value.</summary>
public class SettingsPointer<TSetting>
{
    public required TSetting Type { get; init; }
    public SceneObject?[] SettingsAppliers { get; init; } = [];
}

/// <summary>Switches a place between its looks: each value has objects of its own, and some may serve several values.</summary>
public abstract class SettingsContainer<TSetting, TPointer> : Component
    where TPointer : SettingsPointer<TSetting>
{
    public abstract IReadOnlyList<TPointer> Settings { get; }

    public IEnumerable<TPointer> GetEnabledSettings(TSetting value) =>
        Settings.Where(entry => EqualityComparer<TSetting>.Default.Equals(entry.Type, value));

    /// <summary>Shows the objects of a value. The container's own object becomes inactive when none belongs to it.</summary>
    public void EnableSettings(TSetting value)
    {
        var chosen = GetEnabledSettings(value).SelectMany(entry => entry.SettingsAppliers).ToHashSet();
        foreach (var other in Settings.SelectMany(entry => entry.SettingsAppliers).Except(chosen))
            Switch(other, false);
        foreach (var applier in chosen)
            Switch(applier, true);
        Object.Active = chosen.Count > 0;

        static void Switch(SceneObject? applier, bool on)
        {
            if (applier.Exists())
                applier.Active = on;
        }
    }
}

public sealed class WeatherSettings : SettingsContainer<WeatherType, WeatherSettings.WeatherPointer>
{
    public sealed class WeatherPointer : SettingsPointer<WeatherType>
    {
        /// <summary>Holds the weather's sound sources, which go on while the rest of the place is hidden.</summary>
        public SceneObject? AmbientSounds { get; init; }
    }

    public required WeatherPointer[] Weathers { get; init; }
    public override IReadOnlyList<WeatherPointer> Settings => Weathers;
}

public sealed class WaterConditionsSettings : SettingsContainer<WaterConditionType, WaterConditionsSettings.WaterConditionsPointer>
{
    public sealed class WaterConditionsPointer : SettingsPointer<WaterConditionType>;

    public required WaterConditionsPointer[] WaterConditions { get; init; }
    public override IReadOnlyList<WaterConditionsPointer> Settings => WaterConditions;
}
