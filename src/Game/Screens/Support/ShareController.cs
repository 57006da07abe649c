using Vantor.Config;
using Vantor.Engine;
using Vantor.Sharing;

namespace Halvik;

/// <summary>Tells friends of the fish that was just caught.</summary>
public sealed class ShareController : Component
{
    public FishEntry? CaughtFish { get; private set; }

    public void SetFish(FishEntry? fish) => CaughtFish = fish;

    public void PressedShareFacebook()
    {
        if (CaughtFish != null)
            ShareLink(GameInfo.SharedTitle, $"I just caught {CaughtFish}");
    }

    /// <summary>Shares a text, with the game's web page and its picture, if it has them.</summary>
    public static void ShareLink(string title, string description)
    {
        var (page, image) = (StaticConfigurationFile.SharePage, StaticConfigurationFile.ShareImage);
        NativeShareUI.ShowShareUI(page == "" ? description : $"{description}\n{page}", title, image == "" ? null : image);
    }
}
