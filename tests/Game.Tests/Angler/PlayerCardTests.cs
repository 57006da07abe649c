/*
 * Shows player cards from made-up profiles, from the player's own save and from a delayed load,
 * and compares the texts and pictures on them. Show turns a profile string into a stranger's card
 * and returns the dialog; Rows reads its visible fish. The last test checks the layout of sponsor
 * badges without any card.
 */
using Vantor.Engine;
using Vantor.Ui;

namespace Halvik.Tests.Angler;

public sealed class PlayerCardTests : AnglerTest
{
    public PlayerCardTests() => Open("Ann");

    PlayerCardDialog Show(string profile)
    {
        // The card before must go first, since OnScreen throws when it finds two.
        OnScreen<PlayerCardDialog>()?.Dismiss();
        PlayerCardDialog.Show(Stranger(profile));
        World.Step(30);
        return OnScreen<PlayerCardDialog>()!;
    }

    static PlayerCardDialogFishRow[] Rows(PlayerCardDialog card) =>
        [.. card.Object.GetAllBelow<PlayerCardDialogFishRow>(includeInactive: false)];

    [Fact]
    public void A_card_shows_what_the_profile_says()
    {
        var card = Show(
            $$"""
            {"xp": {{PrestorCalculator.TotalPrestorForLevel(
                7
            )}}, "entered": 200, "placed": 1, "sponsors": 21, "character": 2, "skin": 3, "fishcount": 9,
             "fish": [{"id": "yellowperch", "level": 1, "scale": 1}, {"id": "walleye", "level": 2, "scale": 0.4}, {"id": "kraken"}, 5,
                      {"id": "northernpike", "level": 2, "scale": 0.9}, {"id": "largemouthbass", "level": 3, "name": "<size=900>Moss"}]}
            """
        );
        // One placing in 200 tournaments is half a percent, shown as "< 1%".
        Assert.Equal(
            ("Seasonal Dabbler - Silver", 1, "< 1%", "15%"),
            (card.TitleText, card.Border.Rank, card.TournamentsPlaced.Plain, card.CurrentSponsorBonus.Value)
        );
        Assert.Equal("anglers/FishingGal3", card.Border.PlayerFace.Sprite!.Name);
        // Higher levels come first, and within level 2 the pike of scale 0.9 stands before the
        // walleye of 0.4. The unknown kraken and the bare 5 are left out.
        Assert.Equal(
            ["Legendary Largemouth Bass", "Monster Northern Pike", "Monster Walleye", "Normal Yellow Perch"],
            Rows(card).Select(row => $"{row.Style} {row.FishName.Value}")
        );
        // The tag in a stranger's fish name stays readable text and does not set the size.
        Assert.Contains("size=900", Rows(card)[0].LegendaryName.Plain);
        // Sponsors are the bits of one number: 21 is 1 + 4 + 16, which unlocks the first, third
        // and fifth cell.
        Assert.Equal(
            [true, false, true, false, true, false],
            card.Object.GetAllBelow<PlayerCardSponsorCell>().Take(6).Select(cell => cell.Unlocked.Shown)
        );
        Assert.False(card.EditButton.Shown);
    }

    [Fact]
    public void An_empty_or_hostile_profile_gives_a_beginners_card()
    {
        foreach (
            var profile in new[]
            {
                "no json",
                """{"achievements": 3}""",
                """{"xp": -900, "placed": 5, "entered": -1, "skin": 99, "character": "x", "sponsors": -1, "fish": 4}""",
            }
        )
        {
            var card = Show(profile);
            Assert.Equal(
                ("First-Timer", 0, "0/5", "0", "0%"),
                (card.TitleText, card.Border.Rank, card.Experience.Value, card.TournamentsPlaced.Value, card.CurrentSponsorBonus.Value)
            );
            Assert.Equal((false, true, true), (card.PlayerHighlights.Shown, card.NoFish.Shown, card.TournamentInfo.Shown));
            // Skin 99 must fall back to a picture that exists.
            Assert.True(Vantor.Engine.Interface.Art.Exists(card.Border.PlayerFace.Sprite!.Name));
        }
        var rows = Rows(
            Show(
                """{"xp": 2147483647, "fish": [{"id": "walleye", "level": 99, "scale": 1e30}, {"id": "walleye", "level": 3, "scale": 1}, {"id": "walleye", "level": -4, "scale": "NaN"}, {"id": "walleye"}]}"""
            )
        );
        // Values out of range are drawn back to the limits: level 99 with scale 1e30 weighs the
        // same as level 3 with scale 1, and level -4 with "NaN" the same as a walleye without
        // either.
        Assert.Equal((rows[1].Weight.Value, rows[3].Weight.Value), (rows[0].Weight.Value, rows[2].Weight.Value));
    }

    [Fact]
    public void The_own_card_comes_from_the_save_and_has_no_tournaments_for_a_beginner()
    {
        Game.Inventory.AwardInGame(Sponsorship.All.Last().ID, 1);
        Press("LevelRing");
        var card = OnScreen<PlayerCardDialog>()!;
        Assert.Equal(("Ann", true, false), (card.PlayerName.Value, card.EditButton.Shown, card.TournamentInfo.Shown));
        // The session's local player must show the sponsor that was put into the inventory.
        Assert.Equal([Sponsorship.All.Last()], HalvikPlayer.GetSponsors(Game.TeamPlay.Session.LocalPlayer));
    }

    [Fact]
    public void A_loaded_player_is_shown_unless_the_wait_was_given_up()
    {
        Action<Vantor.Orvane.TeamPlay.Player?> answer = null!;
        // Keeps the callback instead of calling it, so the test itself decides when the player
        // arrives; here that is after Cancel, and no card may open.
        PlayerCardDialog.LoadAndShowPlayer(show => answer = show);
        Press("Cancel");
        answer(Stranger("{}"));
        Assert.Null(MessageQueueManager.Instance.ActiveQueue);

        // Answers null while the call is still running, so the loader must cope with a reply
        // before it returns.
        PlayerCardDialog.LoadAndShowPlayer(show => show(null));
        Expect("Player Not Found");
        Press("OK");

        PlayerCardDialog.LoadAndShowPlayer(show => answer = show);
        Expect("Loading Player Profile...");
        answer(Stranger("{}"));
        Expect("Runa");
    }

    [Fact]
    public void Every_sponsor_has_a_place_of_its_own_on_the_back()
    {
        // Goes from no badge at all to three more than there are sponsors.
        for (var count = 0; count <= Sponsorship.All.Count() + 3; count++)
        {
            var back = ShirtBadges.Lay(count).Where(patch => patch.OnBack).ToArray();
            Assert.Equal(Enumerable.Range(0, count), back.Select(patch => patch.Badge));
            // Each patch overlaps itself, at distance 0, so a single match means that it touches
            // no other.
            Assert.All(back, one => Assert.Single(back, other => (other.Center - one.Center).Length() < one.Radius + other.Radius));
        }
    }
}
