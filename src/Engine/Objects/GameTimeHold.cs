namespace Vantor.Engine;

/// <summary>
/// Game time stands still while one of these is enabled, whatever the game does with `Clock.TimeScale` meanwhile.
/// For windows that are not the game's own.
/// </summary>
public sealed class GameTimeHold : Component
{
    protected override void OnEnable() => Clock.Holds++;

    protected override void OnDisable() => Clock.Holds = Math.Max(0, Clock.Holds - 1);
}
