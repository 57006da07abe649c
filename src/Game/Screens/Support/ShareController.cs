using Vantor.Config;
using Vantor.Engine;
using Vantor.Sharing;

/// <summary>Tells friends of the fish that was just caught.</summary>
public sealed class ShareController : Component
{
    public FishEntry? CaughtFish { get; private set; }

    public void SetFish(FishEntry? fish) => CaughtFish = fish;

    public void PressedShareFacebook()
    {
        if (CaughtFish is not { ReferenceFish: { } species, Size: var size })
            return;
        var weight = Units.GetWeightString(species.Weight[size], 2, 2, includeUnit: true);
        var length = Units.GetLengthString(species.Length[size], 1, 0, includeUnit: true);
        ShareLink(GameInfo.Title, $"I just caught a {size.FishLevel} {species.Name}: {weight}, {length}!");
    }

    /// <summary>Shares a text, with the game's web page and its picture, if it has them.</summary>
    public static void ShareLink(string title, string description)
    {
        var (page, image) = (StaticConfigurationFile.SharePage, StaticConfigurationFile.ShareImage);
        NativeShareUI.ShowShareUI(page == "" ? description : $"{description}\n{page}", title, image == "" ? null : image);
    }
}
