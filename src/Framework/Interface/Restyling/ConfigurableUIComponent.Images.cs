/*
 * Fills a `Picture` from the settings and records how to take that back. `ApplyImage` sets colour
 * and proportions at once, then shows the fallback while the shared loader works on "ImageURL".
 * `SetupImage` later puts in the sprite or a clone of the loaded template. Undo steps go in front
 * of earlier ones, so the latest change is reverted first.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Util;

public sealed partial class ConfigurableUIComponent
{
    static URLLoader loader = new();

    /// <summary>Counts the requests, so that a picture which comes late does not replace a newer one.</summary>
    int imageRequest;

    static ConfigurableUIComponent() => FreshStart.Add(static () => loader = new());

    /// <summary>The picture that is shown while that of an address loads.</summary>
    public Sprite? FallbackImage { get; set; }

    void ApplyImage(Picture image, Action<Picture>? imageSetupCallback)
    {
        Set(GetColor("ImageColor"), image.Colour, value => image.Colour = value);
        Set(GetBool("PreserveAspect"), image.KeepProportions, value => image.KeepProportions = value);
        if (settings.Get<string>("ImageURL") is not { Length: > 0 } url)
            return;
        if (image.Slices is { } slices)
            Set(GetEdges(slices, side => GetNumber("ImageBorder" + side)), slices, value => image.Slices = value);
        // Without a fallback the picture is hidden during the load, unless it was shown before and
        // "DeactivateImage" is explicitly false; an absent setting hides it.
        var (sprite, shown, request) = (image.Sprite, image.Shown, ++imageRequest);
        // Raising the number here too makes a load still under way stale, so it cannot write into
        // a picture that was taken back.
        undo = (() => (image.Sprite, image.Shown, imageRequest) = (sprite, shown, imageRequest + 1)) + undo;
        (image.Sprite, image.Shown) = (FallbackImage, FallbackImage != null || (shown && GetBool("DeactivateImage") == false));
        ThreadingUtil.Instance.RunLater(
            loader.PerformTask(
                url,
                loaded =>
                {
                    if (!image.Exists() || request != imageRequest)
                        return;
                    SetupImage(image, loaded);
                    imageSetupCallback?.Invoke(image);
                }
            )
        );
    }

    void SetupImage(Picture image, object? loaded)
    {
        if (loaded is SceneObject template && template.Get<Widget>() != null)
        {
            var copy = template.Clone(image.Object);
            undo = copy.Destroy + undo;
            // The picture turns clear so that its own sprite does not show along with the copy.
            Set(Colour.Clear, image.Colour, value => image.Colour = value);
            image.Shown = true;
        }
        else if ((loaded as Sprite ?? (loaded as SceneObject)?.GetBelow<ItemResources>()?.Icon) is { } sprite)
        {
            (image.Sprite, image.Shown) = (sprite, true);
        }
    }
}
