/*
 * Checks how a throw from the boat is judged: how far and to which side of the target it falls,
 * which hotspot it meets, and where the target and the hotspots may lie. Each test builds a fresh
 * cast area in the scene through Area, aims it with SetCastTarget where the default will not do,
 * and reads the result of GetCastResult. Throw fixes the arguments that these tests do not vary.
 * Without SetCastTarget the target lies 16 m straight ahead.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests.Fishing;

public class CastTests : CleanTest
{
    /// <summary>A cast area with three slices of 20 degrees, of which only the middle one has a hotspot.</summary>
    static LakeCastArea Area(float smartZoneRadius = 0)
    {
        var area = new LakeCastArea
        {
            CastAreas = [new(0, 1, 30), new(1, 1, 20), new(0, 1, 25)],
            SmartZonePosition = new(0, 0, 10),
            SmartZoneRadius = smartZoneRadius,
        };
        Scenes.Persistent.Add(new SceneObject("Area", area));
        return area;
    }

    /// <summary>
    /// Angle 0 is a throw straight at the target, a negative angle falls to its left and a positive
    /// one to its right.
    /// </summary>
    static CastResult Throw(LakeCastArea area, float angle, float distance) => area.GetCastResult(angle, distance, 2, 15, .1f, 1);

    [Theory]
    // The target lies straight ahead at 16 m, the hotspot's center at 19.7 m with a radius of 3.5 m.
    [InlineData(0, 16, CastDistance.Short, CastDirection.OnLine, HotspotType.None)]
    [InlineData(0, 20, CastDistance.Long, CastDirection.OnLine, HotspotType.Normal)]
    [InlineData(0, 35, CastDistance.Long, CastDirection.OnLine, HotspotType.None)]
    [InlineData(-1, 12, CastDistance.Short, CastDirection.Left, HotspotType.None)]
    [InlineData(1, 35, CastDistance.Long, CastDirection.Right, HotspotType.None)]
    public void A_flick_lands_where_it_was_thrown(
        float angle,
        float distance,
        CastDistance speed,
        CastDirection direction,
        HotspotType hotspot
    )
    {
        var area = Area();
        area.SetCastTarget(new(0, 0, 16), 35);
        // Thrown exactly at the target, it is on target; the first row throws a little short of it.
        var cast = Throw(area, angle, distance == 16 && speed == CastDistance.Short ? 10 : distance);
        Assert.Equal((speed, direction, hotspot), (cast.SpeedAccuracy, cast.AngleAccuracy, cast.Hotspot));
        // Accuracy is 1 exactly when a hotspot is met. The throw of 20 m overshoots the target by
        // 4 m but lies within 3.5 m of 19.7 m, so it counts in full.
        Assert.Equal(hotspot != HotspotType.None, cast.Accuracy == 1);
    }

    [Fact]
    public void A_near_miss_counts_as_a_hit()
    {
        // One metre short of the default target at 16 m is still on target, and the lure is then
        // moved onto the target itself.
        var cast = Throw(Area(), 0, 15);
        Assert.Equal(CastDistance.OnTarget, cast.SpeedAccuracy);
        Assert.Equal(16, cast.Location.Z, 3);
    }

    [Theory, InlineData(1, HotspotType.None), InlineData(2, HotspotType.Normal)]
    public void A_rod_that_makes_hotspots_larger_hits_them_from_farther_away(double multiplier, HotspotType hotspot)
    {
        var area = Area();
        var rod = new Rod(
            new ObjectDictionary
            {
                ["id"] = "rod",
                ["gameResources"] = "",
                ["accuracyModifier"] = 0,
                ["hotspotMultiplier"] = multiplier,
            },
            0
        );
        // A throw of 24 m ends 4.3 m beyond the hotspot's center: outside its radius of 3.5 m, but
        // inside the 7 m that a multiplier of 2 gives.
        Assert.Equal(hotspot, area.GetCastResult(0, 24, rod).Hotspot);
    }

    [Fact]
    public void The_secret_hotspot_wins_over_the_others()
    {
        // The smart zone reaches 30 m around a point 10 m ahead, so a throw of 12 m already lies
        // in it before there is a secret hotspot.
        var area = Area(smartZoneRadius: 30);
        Assert.Equal(HotspotType.SmartZone, Throw(area, 0, 12).Hotspot);
        area.SetSecretHotspot(.5f, .5f, 2);
        area.SetCastTarget(area.SecretHotspot, 35);
        // The target sits on the secret hotspot and the throw has exactly its distance, so the
        // lure must land on that very point.
        var cast = Throw(area, 0, Vector3.Distance(area.SecretHotspot, Vector3.Zero));
        Assert.Equal((HotspotType.Secret, area.SecretHotspot), (cast.Hotspot, cast.Location));
    }

    [Theory]
    [InlineData(0, 100, 0, 30)] // no farther than the rod
    [InlineData(0, 1, 0, 8)] // nor nearer than a fifth of the lake's reach
    [InlineData(3, -5, 0, 16)] // behind the boat: stays as it was
    public void The_target_stays_in_reach(float x, float z, float expectedX, float expectedZ)
    {
        var area = Area();
        area.SetCastTarget(new(x, 0, z), 30);
        Assert.Equal(expectedX, area.CastTarget.X, 2);
        Assert.Equal(expectedZ, area.CastTarget.Z, 2);
    }

    [Fact]
    public void The_target_stays_in_the_fan()
    {
        var area = Area();
        // This point is about 76 degrees to the left, far outside three slices of 20 degrees, so
        // the target is brought back to the fan's left edge at 0. Its mirror image ends at the
        // right edge at 1.
        area.SetCastTarget(new(-20, 0, 5), 30);
        Assert.Equal(0, area.GetAnglePercent(area.CastTarget), 3);
        area.SetCastTarget(new(20, 0, 5), 30);
        Assert.Equal(1, area.GetAnglePercent(area.CastTarget), 3);
    }

    [Fact]
    public void Only_one_hotspot_stays()
    {
        var area = Area();
        // Slice 0 has no hotspot of its own, so without force the call is refused and slice 1
        // keeps its hotspot. With force slice 0 gets one and slice 1 loses it.
        Assert.False(area.SetActiveHotspot(0, force: false));
        Assert.True(area.GetHotSpotRadius(1) > 0);
        Assert.True(area.SetActiveHotspot(0, force: true));
        Assert.Equal([true, false, false], area.RealCastAreas.Select(slice => slice.HotSpotRadius > 0));
    }
}
