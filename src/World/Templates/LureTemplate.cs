using Vantor.Engine;

namespace Halvik;

public static class LureTemplate
{
    /// <summary>The object for a line's end; everything visible is below its child "Model", which wobbles as the lure moves.</summary>
    public static SceneObject Make(LureModel lure)
    {
        var (model, eyelet, propellers) = lure.Place();
        var decorations = FishingEffects.ForLure();
        var whole = new SceneObject(
            lure.Record.Template,
            decorations,
            new LureBehavior
            {
                Decorations = decorations,
                JigScaleMultiplier = 1,
                Eyelet = eyelet,
            },
            new LureAnimation { Target = model, Animations = LureAnimation.For(lure.Record) }
        )
        {
            model,
        };
        foreach (var propeller in propellers)
            whole.Add(propeller);
        return whole;
    }
}
