using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// The layers that effects have for themselves: the two images of the flashes, and a canvas in front of the dialogs.
/// The overlay brings it along.
/// </summary>
public sealed class EffectStage : Component
{
    /// <summary>The orders of the canvases under and in front of the interface.</summary>
    public const int UnderOrder = -100,
        FrontOrder = 4000,
        LiftedOrder = 5000,
        OverOrder = 6000;

    /// <summary>The greatest opacity of all flashes together, so that the screen stays readable.</summary>
    public const float MostCover = .6f;

    static EffectStage? instance;

    static EffectStage() => FreshStart.Add(static () => instance = null);

    EffectStage() { }

    /// <summary>The canvas in front of everything, on which sequences play.</summary>
    public SceneObject Front { get; } = new Canvas("Effects", FrontOrder) { TakesInput = false };

    /// <summary>The one stage. It is made when it is first asked for, and stays across scenes.</summary>
    public static EffectStage Require()
    {
        if (instance.Exists())
            return instance;
        var (over, under) = (new Flash(), new Flash());
        instance = new EffectStage();
        Scenes.Persistent.Add(
            new SceneObject("EffectStage", instance, new SFXLightingManager { OverImage = over, UnderImage = under })
            {
                new Canvas("UnderFlash", UnderOrder) { TakesInput = false, Children = { under } }.Object,
                instance.Front,
                new Canvas("OverFlash", OverOrder) { TakesInput = false, Children = { over } }.Object,
            }
        );
        return instance;
    }

    sealed class Flash : Graphic
    {
        public Flash() => (At, Opacity) = (Place.Fill(-4), MostCover);

        protected override void Paint(Painter painter, Area area)
        {
            // A shape of the window's size costs its pixels even when it is too faint to be seen.
            if (Colour.A > 1 / 255f)
                painter.Fill(area, 0, Colour);
        }
    }
}
