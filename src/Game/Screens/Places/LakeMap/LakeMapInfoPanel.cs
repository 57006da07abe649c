/*
 * Fills a card for whichever location it is handed and derives its buttons' state from the save
 * game. The widgets are built once in the constructor, and Initialize refills them at each call.
 * The go button gives way whenever the unlock button has something to sell, so a locked location
 * shows either a price or a disabled "Locked" button. DownloadRequired is read only inside
 * Initialize, so it must be set before that call to have an effect on the label.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The panel of the chosen location: its fish, its challenge, and the way there or its price.</summary>
public sealed class LakeMapInfoPanel : PlaceCard
{
    public LakeMapInfoPanel(LakeMapController owner)
    {
        Owner = owner;
        GoFishButton = new Button("Go Fish", Face.Orange, Icons.Hook, owner.GoToLocation) { Height = 88, LabelSize = 54 };
        UnlockButton = new BuyPlaceButton("Unlock", owner.PurchaseLocation);
        Children.Add([new ScrollView(Fish) { Height = 86, Grow = 1 }, ChallengeDisplayer, GoFishButton, UnlockButton]);
    }

    public LakeMapController Owner { get; }

    public FishGrid Fish { get; } = new();
    public ChallengeDisplayer ChallengeDisplayer { get; } = new(CardWidth - 60) { Gap = 4, Padding = (24, 10) };
    public Button GoFishButton { get; }
    public BuyPlaceButton UnlockButton { get; }

    /// <summary>Whether the lake must be downloaded first.</summary>
    public bool DownloadRequired { get; set; }

    public void Initialize(LakeLocation location)
    {
        var (saveGame, catalogue) = (Owner.SaveGame, VeveduZoz.Instance);
        Show(location, location);

        Fish.Show(FishGrid.Find(location.GetFishInLocation()), fish => (float)catalogue.GetValue($"LakeMap.FishScale.{fish.ID}", null, 1));
        if (Owner.ActiveTournament != null)
            ChallengeDisplayer.SetActiveTournament(Owner.ActiveTournament);
        else
            ChallengeDisplayer.SetChallengeLocation(
                location,
                saveGame.Challenges.SelectActiveChallenge(location, ignoreActive: false),
                saveGame
            );

        var locked = saveGame.Lakes.GetLocationStatus(location) == LakeData.LocationStatus.Locked;
        var unlock = locked ? catalogue.Store.Get(location.PermanentUnlockID) : null;
        // This comes before the next assignment, which reads UnlockButton.Shown to decide whether
        // the go button appears. In the other order it would follow the location shown before.
        UnlockButton.Show(BuyPlaceButton.IsForSale(unlock, saveGame) ? unlock : null);
        (GoFishButton.Shown, GoFishButton.Interactable) = (!UnlockButton.Shown, !locked);
        (GoFishButton.Label, GoFishButton.Icon) =
            locked ? ("Locked", Icons.Lock)
            : DownloadRequired ? ("Download", Icons.CloudSave)
            : ("Go Fish", Icons.Hook);
    }
}
