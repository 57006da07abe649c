using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// What anybody sees on the water at a glance: weather, angler, tackle and line. The scripted angler looks for it, and says what is wrong.
/// </summary>
public sealed class WaterSights(LakeController lake)
{
    /// <summary>Metres by which the line may miss what it is tied to.</summary>
    const float NearEnough = .5f;

    /// <summary>Metres by which any fish pulls the tip of the rod aside.</summary>
    const float LeastBend = .15f;

    /// <summary>Seconds for which the rod may spring back.</summary>
    const float Patience = 1;

    const string UnderWater = "AMB_Underwater";

    /// <summary>The volume that sounds from above the water have at most under it.</summary>
    const float LoudestAbove = .5f;

    float lastBent = Clock.Time;

    Fisherman Angler => lake.Fisherman;

    /// <summary>What is wrong with the place over the water; null for nothing.</summary>
    public string? FaultInPlace()
    {
        var rain = Scenes.FindAll<Renderer>().Select(static part => part.Name).FirstOrDefault(IsRain) ?? nameof(WeatherType.Sunny);
        var world = Scenes.FindAll<LakeWorld>().First();
        return rain != lake.Game.Weather.ToString() ? $"it looks like {rain}, not like {lake.Game.Weather}"
            : world.Hour != world.Place.Hour ? $"it is {world.Hour}, not {world.Place.Hour}"
            : world.Place.Calls.Length > 0 && !Scenes.FindAll<RandomAudioEnvironmentEffect>().Any() ? "no bird calls"
            : MathF.Abs(lake.Camera3D.Aspect - Window.Aspect) > .01f ? "the picture is squeezed"
            : null;

        static bool IsRain(string name) => name is nameof(WeatherType.LightRain) or nameof(WeatherType.HeavyRain);
    }

    /// <summary>Whether what sounds over the water is soft while the lure is worked under it.</summary>
    public static bool IsQuietUnderWater() =>
        !Scenes
            .FindAll<AudioSource>()
            .Any(static source =>
                source is { IsPlaying: true, Loop: true, Volume: > LoudestAbove, Clip.Name: var name }
                && name.StartsWith("AMB_")
                && name != UnderWater
            );

    /// <summary>What is wrong with the angler in the boat, in looks or tackle; null for nothing.</summary>
    public string? FaultInAngler()
    {
        var (player, rod) = (lake.Game.Player, Angler.Rod);
        return Angler.Body.Id != PlayerLook.Template(lake.SaveGame) ? "somebody else stands in the boat"
            : Angler.Clothes == null ? "the angler does not wear the player's clothes"
            : rod?.Model.Body.Id != GearRecords.FindRod((player.SelectedRod ?? Rod.DefaultRod).ResourceName)?.Id
                ? $"the angler holds {rod?.Model.Body.Id}, not {player.SelectedRod?.ID}"
            : player.SelectedReel is { } reel && rod?.Reel?.Name != reel.ID ? $"{rod?.Reel?.Name} is on the rod, not {reel.ID}"
            : null;
    }

    /// <summary>Whether the drawn line ends at a thing.</summary>
    public bool LineEndsAt(Vector3 thing, float length = 0) => Vector3.Distance(lake.FishingLine.EndOfLine, thing) < NearEnough + length;

    /// <summary>Whether the rod bends under a fish. Ask in every frame of a fight.</summary>
    public bool RodBends()
    {
        if (Angler.Rod?.Load.Length() > LeastBend)
            lastBent = Clock.Time;
        return Clock.Time - lastBent < Patience;
    }
}
