/*
 * Opens a developer window and gives it a form callback that draws the controls and reads them
 * back. The values live in locals that the callback captures, so they last from one run to the
 * next and start afresh with each call of Open.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A developer window with a little of everything.</summary>
static class DeveloperSample
{
    public static void Open()
    {
        var presses = 0;
        var flag = false;
        var strength = .4f;
        var text = "perch";
        var weather = WeatherType.Sunny;
        var window = DeveloperWindow.Open(
            new Form(form =>
            {
                form.Text($"{InterfaceLayer.Quads} quads in {InterfaceLayer.Batches} batches");
                if (form.Button($"Count: {presses}"))
                    presses++;
                form.Toggle("Flag", ref flag);
                form.Slider("Strength", ref strength, 0, 1);
                form.Field("Fish", ref text);
                form.SelectableText("To copy", $"A {text} on a day like this: {weather}.\nWhat is typed here is dropped.");
                // Unlike the ref controls above, this one hands its result to a callback, which
                // stores it for the next run.
                form.Choice("Weather", weather, chosen => weather = chosen);
            })
        );
        (window.Title, window.EscapePressed) = ("Developer window", window.Close);
        window.AddButton("Dismiss", window.Close);
    }
}
