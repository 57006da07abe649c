using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Shows that the next scene is on its way. It fades in, since most scenes come at once and a dark blink between two says nothing.</summary>
public sealed class SceneLoadSpinner : Component
{
    const float FadeSpeed = 2.5f;

    readonly Group cover = new()
    {
        At = Place.Fill(),
        Opacity = 0,
        Children =
        {
            new Dimmer(),
            new Spinner { At = Place.Center() },
        },
    };

    public static SceneObject Build()
    {
        var spinner = new SceneLoadSpinner();
        return new Canvas(nameof(SceneLoadSpinner), order: 900) { Components = { spinner }, Children = { spinner.cover } };
    }

    protected override void OnUpdate() => cover.Opacity = Maths.MoveTowards(cover.Opacity, 1, FadeSpeed * Clock.UnscaledDeltaTime);
}
