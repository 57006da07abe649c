/*
 * Base for redeemers; holds the save game they work with.
 */
namespace Vantor.Saving;

public abstract class PromoCodeRedeemer
{
    public ISaveGameBase? SaveGame { get; set; }

    public void BecomeCurrentGame() { }

    public void ResignCurrentGame() { }
}
