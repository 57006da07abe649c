/*
 * Loads a lure's model and shows a clone of it, tilted and ready to be turned by a drag.
 * referenceLure is the lure whose prefab this view has asked for; it is unloaded when another is
 * chosen and when the view is destroyed.
 */
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A lure that wobbles gently on the spot. A drag turns it.</summary>
public sealed class LurePreview : ModelView
{
    const float LurePreviewStrength = .4f;

    readonly RotateFishOnDrag turning;
    Lure? referenceLure;

    public LurePreview()
    {
        Zoom = 1.45f;
        turning = RotateFishOnDrag.AddTo(this);
        RenderCamera.Object.Add(HighlightsPostEffect.ForPreview());
    }

    /// <summary>Shows a lure; null for none. The last one stays until the new one has loaded.</summary>
    public void Preview(Lure? lure)
    {
        // The same lure again leaves the model as the player has turned it.
        if (lure == referenceLure)
            return;
        referenceLure?.UnloadPrefab();
        referenceLure = lure;
        if (lure == null)
            Show(null);
        lure?.LoadPrefab(template =>
        {
            // Loading may end after another lure was chosen or the view was destroyed, and such a
            // result is dropped. Present changes the clone, not the template.
            if (this.Exists() && lure == referenceLure)
                Present(template?.Clone());
        });
    }

    void Present(SceneObject? lure)
    {
        lure?.Get<LureBehavior>()?.Enabled = false;
        if (lure?.Get<LureAnimation>() is { } animation)
            (animation.DecayingSpeed, animation.IgnorePosition) = (LurePreviewStrength, true);
        // Parts with "teaser" in their name are tagged to stay out of the highlight.
        foreach (var part in lure?.GetAllBelow<Renderer>() ?? [])
            if (part.Name.Contains("teaser", StringComparison.OrdinalIgnoreCase))
                part.Object.Tag = HighlightsPostEffect.NoHighlight;
        lure?.Add(new HighlightObject());
        turning.StopRotation();
        Show(lure, Maths.Euler(0, 0, -10) * Maths.Euler(-18, 0, 0) * Maths.Yaw(78));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        referenceLure?.UnloadPrefab();
    }
}
