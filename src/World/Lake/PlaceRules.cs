/*
 * Checks a place's record and yields one sentence for each mistake, led by the place's Id. Names
 * are looked up first in the game's tables; then room is measured on the shape of the lake. Both
 * parts are iterators, so nothing is tested before a caller enumerates them, and one who stops
 * early spares the slower part.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// What every place must offer, whatever its record says: room for casts, for fish in all depths, and for the eye that
/// follows them.
/// </summary>
public static class PlaceRules
{
    /// <summary>Metres of water below the deepest fish.</summary>
    const float RoomBelowFish = 2.3f;

    /// <summary>Metres between which every rod aims with ease.</summary>
    const float NearestPractice = 9,
        FarthestPractice = 25;

    public static IEnumerable<string> FindMistakes(LakePlace place) => FindUnknownNames(place).Concat(FindLackOfRoom(place));

    /// <summary>The quick part: what the record names and the game does not have.</summary>
    public static IEnumerable<string> FindUnknownNames(LakePlace place)
    {
        foreach (var kind in place.Plants.Keys.Where(kind => !PlantKind.All.ContainsKey(kind)))
            yield return $"{place.Id}: there are no plants called \"{kind}\"";
        // A place without a jumper has null there, which OfType drops before the lookup.
        foreach (
            var species in place.Schools.Append(place.Life.Jumper).OfType<string>().Where(species => !FishBodies.All.ContainsKey(species))
        )
            yield return $"{place.Id}: no fish is called \"{species}\"";
        foreach (
            var call in place.Calls.Where(call => !call.All(char.IsAsciiLetterOrDigit) || SoundLibrary.Find("AMB_Shot_" + call) == null)
        )
            yield return $"{place.Id}: nothing sounds like \"{call}\"";
        // These are the kinds that Things.Put tells apart; a name that none of them knows would
        // reach the planting as a plant that does not exist.
        foreach (var thing in place.Things)
            if (
                thing.Kind != Landmark.RockGroup
                && !Landmark.All.ContainsKey(thing.Kind)
                && !Wildlife.Knows(thing.Kind)
                && !PlantKind.All.ContainsKey(thing.Kind)
            )
                yield return $"{place.Id}: there is no \"{thing.Kind}\"";
        if (!place.Skies.ContainsKey(place.Hour))
            yield return $"{place.Id}: its hour has no sky";
    }

    /// <summary>
    /// FromFan takes half an angle, hence MaxSpread / 2. A thing with a footing of 3 on the middle
    /// line, 2 m beyond MaxDistance, is 2 m from the fan and is reported.
    /// </summary>
    static IEnumerable<string> FindLackOfRoom(LakePlace place)
    {
        // The ground that rises to what stands in the water must not be in the way of lure or fish.
        foreach (var thing in place.Things)
            if (
                Landmark.FootingOf(thing) is > 0 and var footing
                && LakeGround.FromFan(thing.X, thing.Z, place.Cast.MaxSpread / 2, place.Cast.MaxDistance) < footing
            )
                yield return $"{place.Id}: the {thing.Kind} at {thing.X} {thing.Z} stands where fish run";
        if (place.Life.Lightning is { Y: > 0, X: < 2 })
            yield return $"{place.Id}: its lightning would flicker";
        if (place.Life.PlantsFade.X >= place.Life.PlantsFade.Y)
            yield return $"{place.Id}: its plants have no room to fade";
        if (place.Camera.Position[1] <= 3)
            yield return $"{place.Id}: below 3 m the aiming camera would be in the waterline's band";
        // Things are taken out because their footings raise mounds on the floor; the depths below
        // are those of the bare lake.
        var ground = new LakeGround(place with { Things = [] });
        if (place.Life.Jumper != null && FarJumps.FindSpots(place.Cast, ground).Length == 0)
            yield return $"{place.Id}: there is no water in which its fish could jump far off";
        foreach (var thing in place.Things)
            if (thing.Kind is "barn" or "villa" && ground.ToShore(thing.X, thing.Z) < 0)
                yield return $"{place.Id}: the {thing.Kind} at {thing.X} {thing.Z} stands in the lake";
        if (ground.HeightAt(0, 0) > -3)
            yield return $"{place.Id}: the boat lies aground";
        // The third number of a slice is its distance: 30 m at a share of .5 gives 15 and passes,
        // at .25 it gives 7.5 and fails. A slice that is not there counts as 0 and fails too.
        foreach (var (slice, share) in CastFan.PracticeHotspots)
            if (place.Cast.Slices.ElementAtOrDefault(slice * 3 + 2) * share is < NearestPractice or > FarthestPractice)
                yield return $"{place.Id}: the aiming lesson cannot use its slice {slice}";
        // With -4 as the first number of Population and 6 as the third this is 3 + 4 + 2.3 = 9.3
        // m.
        var leastDepth = place.Cast.Population[2] / 2 - place.Cast.Population[0] + RoomBelowFish;
        foreach (var hotspot in Hotspots(place.Cast))
            if (ground.HeightAt(hotspot.X, hotspot.Z) > -leastDepth)
                yield return $"{place.Id}: the water {hotspot.Length():0} m out at {MathF.Atan2(hotspot.X, hotspot.Z) * Maths.ToDegrees:0}° is only {-ground.HeightAt(hotspot.X, hotspot.Z):0.0} m deep";
    }

    static IEnumerable<Vector3> Hotspots(CastFan fan)
    {
        // Degrees for one unit of width. Widths of 1, 2 and 1 in a spread of 60 give 15, so the
        // middles lie at -22.5, 0 and 22.5.
        var share = fan.Spread / Enumerable.Range(0, fan.Slices.Length / 3).Sum(i => fan.Slices[i * 3 + 1]);
        var edge = -fan.Spread / 2;
        for (var i = 0; i < fan.Slices.Length; i += 3)
        {
            var width = fan.Slices[i + 1] * share;
            yield return Vector3.Transform(Vector3.UnitZ * fan.Slices[i + 2], Maths.Yaw(edge + width / 2));
            edge += width;
        }
    }
}
