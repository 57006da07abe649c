/*
 * Keeps a smoothed reading of the frame rate on a canvas in the persistent scene. Show creates or
 * destroys it, enabling it claims Active and starts the estimate at the target rate, and each
 * update filters in one frame's length.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// <summary>The frames a second in the window's corner, over all scenes.</summary>
public sealed class FrameRateDisplayer(Text textBox) : Component
{
    public const float Responsive = .2f,
        Smooth = 2;
    const int CanvasOrder = 900_000;

    float frameRate;
    int lastFrameRate;

    /// <summary>The time constant of the low-pass filter, in seconds.</summary>
    public float RC { get; set; } = Responsive;

    public static FrameRateDisplayer? Active { get; private set; }

    public static void Show(bool shown)
    {
        if (!shown)
            Active?.Object.DestroyNow();
        if (!shown || Active != null)
            return;
        var text = new Text("", Window.DesignHeight / 20)
        {
            Name = "Text Field",
            At = Place.TopLeft(12),
            ShadowColour = Colour.Black,
            ShadowDepth = 4,
        };
        Scenes.Persistent.Add(
            new Canvas("Frame Rate Display", CanvasOrder) { Components = { new FrameRateDisplayer(text) }, Children = { text } }
        );
    }

    protected override void OnEnable() => (Active, frameRate) = (this, App.TargetFrameRate);

    protected override void OnDisable() => Active = null;

    protected override void OnUpdate()
    {
        var seconds = Clock.UnscaledDeltaTime;
        // The low-pass step with weight seconds / (seconds + RC), multiplied out so that a frame
        // of zero seconds is not divided by. At 60, with a frame of 0.05 s and RC 0.2, it adds (1
        // - 3) / 0.25 = -8, which gives 52.
        frameRate += (1 - frameRate * seconds) / (seconds + RC);
        var shown = (int)MathF.Round(frameRate, MidpointRounding.ToEven);
        if (shown != lastFrameRate)
            textBox.Value = $"{lastFrameRate = shown} fps";
    }
}
