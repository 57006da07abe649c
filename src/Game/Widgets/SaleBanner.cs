using Vantor.Config;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The sticker of a store item that has a banner; hidden for every other.</summary>
public sealed class SaleBanner : Sticker
{
    public SaleBanner(float fontSize = 28)
        : base("", Face.Red, fontSize) => Shown = false;

    public string DefaultText { get; init; } = "ON SALE";

    public void Initialize(IStoreItem? item)
    {
        var bundle = item as HalvikStoreItemBundle;
        Shown = bundle is { ShowBanner: true };
        (Text.Value, Face, Tint) = (bundle?.BannerText ?? DefaultText, Face.Red, bundle?.BannerColor);
    }

    /// <summary>Shows other news in place of a sale.</summary>
    public void Show(string text, Face face)
    {
        Shown = true;
        Text.Value = text;
        Face = face;
        Tint = null;
    }
}
