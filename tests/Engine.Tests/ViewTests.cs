using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik.Tests;

public class ViewTests : CleanTest
{
    /// <summary>The upper left quarter of the picture is hidden. A ball of 1 m lies 10 m ahead, where the picture is 20 m wide and high.</summary>
    [Theory]
    [InlineData(-5, 5, true)]
    [InlineData(-1.5, 1.5, true)]
    [InlineData(-.5, 5, false)]
    [InlineData(-5, .5, false)]
    [InlineData(-9.5, 5, false)]
    [InlineData(5, 5, false)]
    [InlineData(-5, -5, false)]
    public void Only_what_lies_wholly_behind_the_hidden_part_is_covered(float x, float y, bool isCovered)
    {
        var view = new View();
        view.Set(Vector3.Zero, Quaternion.Identity, View.Perspective(90, 1, .1f, 100));
        Assert.False(view.IsCovered(new Sphere(new(x, y, 10), 1)));
        view.Cover(new(0, .5f, .5f, 1));
        Assert.Equal(isCovered, view.IsCovered(new Sphere(new(x, y, 10), 1)));
    }
}
