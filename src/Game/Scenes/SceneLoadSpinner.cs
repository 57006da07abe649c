using Vantor.Engine;
using Vantor.Engine.Interface;

/// <summary>Shows that the next scene is on its way.</summary>
public static class SceneLoadSpinner
{
    public static SceneObject Build() =>
        new Canvas("SceneLoadSpinner", order: 900)
        {
            Children =
            {
                new Dimmer(),
                new Spinner { At = Place.Center() },
            },
        };
}
