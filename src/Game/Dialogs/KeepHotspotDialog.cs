using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// Asks whether the player wants to keep a secret hotspot, which moves when its day is over unless they watch a video. Yes
/// keeps it.
/// </summary>
static class KeepHotspotDialog
{
    public const string Template = "KeepHotspotDialog";

    public static SceneObject Build()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            Template,
            "Your secret hotspot",
            "The fish you found here are about to move on. Watch a short video, and they stay for today.",
            picture: new Picture(Icons.FishLarge, 150),
            buttons: [new Button("Keep it", Face.Orange, Icons.Video, dialog.Yes), new Button("Let them go", Face.Blue, pressed: dialog.No)]
        );
    }
}
