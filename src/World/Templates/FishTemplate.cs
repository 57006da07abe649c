using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Fish as the fishing uses them. `Body` is the `FishRenderer` on the object itself, its `MouthWeight` opens the mouth;
/// the child "LureAttach" stays in the middle of the mouth; the `FishAnimator` swims, turns and thrashes.
/// </summary>
public static class FishTemplate
{
    /// <summary>Where the members of a school swim about their leader, in lengths of a fish.</summary>
    static readonly Vector3[] Ranks =
    [
        new(0, 0, 0),
        new(-.7f, .25f, -.6f),
        new(.8f, -.2f, -.5f),
        new(.1f, .5f, -1.1f),
        new(-1.2f, -.4f, -1.2f),
        new(1.3f, .35f, -1.4f),
        new(-.3f, -.6f, -1.8f),
        new(.6f, .1f, -2.2f),
    ];

    public static SceneObject Make(FishModel model)
    {
        var mouth = new SceneObject("LureAttach");
        var (body, decorations) = (new FishRenderer(model), FishingEffects.ForFish());
        return new SceneObject(
            model.Body.Template,
            body,
            new FishAnimator { Mouth = mouth },
            new FishStaging(),
            decorations,
            new FishSwimBehavior
            {
                Body = body,
                LureAttach = mouth,
                Decorations = decorations,
                Enabled = false,
            },
            new FishFightBehavior { Enabled = false },
            new FishThrashBehavior { Enabled = false }
        )
        {
            mouth,
        };
    }

    /// <summary>Small fish of one species that keep together, as children.</summary>
    public static SceneObject MakeSchool(FishModel model)
    {
        var school = new SceneObject("School" + model.Body.Template["Fish".Length..]);
        var scale = SchoolFishLength / model.Body.Length;
        for (var i = 0; i < Ranks.Length; i++)
            school.Add(
                new SceneObject($"Student{i + 1}", new FishRenderer(model), new FishAnimator())
                {
                    Transform = { LocalPosition = Ranks[i] * SchoolFishLength, LocalScale = new Vector3(scale * (1 - .05f * (i % 4))) },
                }
            );
        return school;
    }

    const float SchoolFishLength = .2f;
}
