/*
 * Checks the geometry helpers: view frustum, distances and intersections, vectors read from text,
 * replacing an object in the scene, colour blending, curves and smoothed turning. The tests are
 * independent of one another. Most compare plain return values; the frustum and replacement tests
 * build scene objects first, because the result depends on their transforms.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class GeometryTests : CleanTest
{
    /// <summary>
    /// With a 90 degree field of view, half the height at depth 5 is 5, and the aspect of 2 makes
    /// half the width 10. That puts 4.9 and 9.9 inside, 5.1 and 10.1 outside. Depth must lie
    /// between 1 and 10.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 5, true)]
    [InlineData(0, 0, .99f, false)]
    [InlineData(0, 0, 10.01f, false)]
    [InlineData(0, 4.9f, 5, true)]
    [InlineData(0, 5.1f, 5, false)]
    [InlineData(9.9f, 0, 5, true)]
    [InlineData(-10.1f, 0, 5, false)]
    [InlineData(0, 0, -5, false)]
    public void BothFrustumTestsAgree(float x, float y, float z, bool inside)
    {
        var eye = new SceneObject(
            "Eye",
            new Camera
            {
                FieldOfView = 90,
                Aspect = 2,
                Near = 1,
                Far = 10,
            }
        );
        eye.Transform.Position = new Vector3(3, 4, 5);
        eye.Transform.Rotation = Maths.Euler(20, 70, 0);
        var thing = new SceneObject("Thing");
        // The test point is given in the eye's own space and carried into the world, so the
        // expected answers hold for this tilted and shifted eye too.
        thing.Transform.Position = eye.Transform.TransformPoint(new Vector3(x, y, z));
        Assert.Equal(inside, thing.Transform.IsInCameraFrustum(eye.Require<Camera>()));
        Assert.Equal(inside, thing.Transform.IsInFrustum(eye.Transform, 90, 2, 1, 10));
    }

    [Fact]
    public void DistancesAndIntersections()
    {
        var (a, b) = (Vector3.Zero, new Vector3(2, 0, 0));
        Assert.Equal(1, VectorUtilities.DistanceFromPointToSegment(a, b, new(1, 1, 0)));
        // Beyond the end of the segment the distance is taken to the end point: 5 - 2 = 3. When
        // both ends coincide, the segment counts as a point.
        Assert.Equal(3, VectorUtilities.DistanceFromPointToSegment(a, b, new(5, 0, 0)));
        Assert.Equal(5, VectorUtilities.DistanceFromPointToSegment(a, a, new(3, 4, 0)));
        Assert.Equal(Vector2.One, VectorUtilities.FindIntersection(new(0, 0), new(2, 2), new(0, 2), new(2, 0)));
        // Both lines have slope 1, so they are parallel and there is no point to return.
        Assert.Null(VectorUtilities.FindIntersection(new(0, 0), new(2, 2), new(0, 1), new(2, 3)));
        Assert.Equal(new Vector2(0, -1), VectorUtilities.Perpendicular(Vector2.UnitX));
    }

    /// <summary>
    /// Commas and spaces separate, semicolons do not. A fourth number is ignored, fewer than three
    /// fail, and 1e99 fails because it is too large for a float. After a failure the vector is
    /// zero.
    /// </summary>
    [Theory]
    [InlineData("1, 2.5,-3", true)]
    [InlineData("1 2.5 -3 4", true)]
    [InlineData("1;2;3", false)]
    [InlineData("1,2", false)]
    [InlineData("1,2,x", false)]
    [InlineData("1,2,1e99", false)]
    [InlineData(null, false)]
    public void VectorsFromText(string? text, bool valid)
    {
        Assert.Equal(valid, VectorUtilities.TryParse(text, out Vector3 vector));
        Assert.Equal(valid ? new Vector3(1, 2.5f, -3) : default, vector);
    }

    [Fact]
    public void ReplacingTakesTheVeryPlace()
    {
        var parent = new SceneObject("Parent");
        var old = new SceneObject("Old");
        parent.Add(old);
        parent.Add(new SceneObject("Other"));
        Scenes.Persistent.Add(parent);
        parent.Transform.Position = new(1, 0, 0);
        old.Transform.Position = new(1, 2, 0);
        old.Transform.LocalScale = new(3);
        var rod = new SceneObject("Rod");
        rod.Replace(old, destroyOther: true);
        // A step is run before the children are listed, so that the destroyed object is gone from
        // them. The new one must hold the first place, not be added behind "Other".
        World.Step();
        Assert.Equal(["Rod", "Other"], parent.Children.Select(child => child.Name));
        Assert.Equal((new Vector3(1, 2, 0), new Vector3(3)), (rod.Transform.Position, rod.Transform.LocalScale));
    }

    [Fact]
    public void Colours()
    {
        ColorWeight[] parts = [new("red", 1), new("blue", 3)];
        // Weights are divided by their sum: 1/4 red and 3/4 blue.
        Assert.Equal(new Colour(.25f, 0, .75f), ColorUtilities.BlendColors(parts, -1));
        Assert.Equal(.5f, ColorUtilities.BlendColors(parts, .5f).A);
        Assert.Equal(Colour.Black, ColorUtilities.BlendColors([]));
        Assert.Equal(new Colour(.5f, 0, .5f), ColorUtilities.AddDab("red", "blue", 1));
        // A portion above 1 counts as the whole, so nothing of the red is left.
        Assert.Equal((Colour)"blue", ColorUtilities.ReplacePortion("red", "blue", 7));
        // Red adds .3 to the grey value, as in the common luminance weights.
        Assert.Equal(.3f, ColorUtilities.Grayscalify("red").G);
    }

    [Fact]
    public void Curves()
    {
        var curve = TweenUtil.StandardCurve(0, 0, 1, 10);
        // The second key sits at .15 of the way in time and value, 1.5 of 10.
        Assert.Equal(new CurveKey(.15f, 1.5f, 22, 22), curve.Keys[1]);
        // A factor this close to 1 returns the same curve object and makes no copy. Otherwise
        // values and tangents are scaled while key times stay.
        Assert.Same(curve, curve.MultipliedCurve(1.0005f));
        Assert.Equal(new CurveKey(.15f, 3, 44, 44), curve.MultipliedCurve(2).Keys[1]);
        Assert.Equal((0, 10), (curve.FirstKey().Value, curve.LastKey().Value));
    }

    [Fact]
    public void SmoothTurnsArrive()
    {
        var (now, target, velocity) = (Quaternion.Identity, Maths.Yaw(90), 0f);
        World.Step();
        // The velocity has to be carried from call to call by reference. The world is not stepped
        // inside the loop, so the calls share the time step of one frame.
        for (var i = 0; i < 300; i++)
            now = QuaternionUtilities.SmoothDamp(now, target, ref velocity, .3f);
        Assert.Equal(0, Maths.Angle(now, target), .1f);
    }
}
