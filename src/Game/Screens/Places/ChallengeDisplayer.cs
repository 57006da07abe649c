/*
 * Fills one sheet with either a solo challenge or a tournament's condition. SetOuting chooses
 * between the two by the type of game, while SetChallengeLocation can also be called directly
 * where there is no outing. SetChallengeLocation remembers the location and save game, and
 * SelectNewChallenge needs both to swap the challenge and then fill the sheet again. The two modes
 * share the same widgets, so each sets the visibility of the progress, reward and payout parts.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// A place's challenge on paper: the goal, how far the player has come, what it pays, and a video that swaps it for another.
/// </summary>
public sealed class ChallengeDisplayer : Inset
{
    const string SkipAdPointName = "skipChallenge";
    const float Margin = 24,
        RewardGap = 12,
        SkipWidth = 136;

    readonly Note title = new("", 28);
    readonly Picture picture = new() { Size = new(260, 140) };
    readonly Heading name = new("", 42) { Wrap = false, ShrinkToFit = true };
    readonly Sentence objective;
    readonly Meter progressBar = new() { Grow = 1 };
    readonly Text progressAmount = new("", 32) { Wrap = false };
    readonly Row progress,
        reward;
    readonly AwardRow awards;
    readonly Sticker doublePayoutTag = new("Double payout", Face.Gold, 26) { At = Place.On(1, 1, -70, -2), Shown = false };
    readonly Button skipButton;
    /// <summary>
    /// Both stay null until SetChallengeLocation runs; a tournament does not set them.
    /// </summary>
    LakeLocation? location;
    SaveGame? saveGame;

    /// <summary>Makes the sheet. A large one has a picture and the challenge's name above the goal.</summary>
    public ChallengeDisplayer(float width = 480, bool isLarge = false)
        : base(12)
    {
        Name = "Challenge";
        Width = width;
        Padding = (Margin, 18);
        Colour = Palette.PaperCell.WithAlpha(.75f);
        Radius = 24;
        // Width between the side margins: 480 - 2 * 24 = 432 by default.
        var inner = width - 2 * Margin;
        objective = new Sentence("", 32) { Width = inner };
        skipButton = new Button("Skip", Face.Blue, Icons.Video, WatchSkipChallengeVideo)
        {
            Name = "SkipChallenge",
            Size = new(SkipWidth, 56),
        };
        // The reward row has three children and so two gaps. By default this leaves 432 - 136 - 24
        // = 272 for the awards beside the skip button.
        awards = new AwardRow(32) { MostWidth = inner - SkipWidth - 2 * RewardGap };
        progress = new Row(16) { Width = inner, Children = { progressBar, progressAmount } };
        reward = new Row(RewardGap)
        {
            Width = inner,
            Children =
            {
                awards,
                new Row(0) { Grow = 1 },
                skipButton,
            },
        };
        (picture.Shown, name.Shown, name.Width) = (isLarge, isLarge, inner);
        Children.Add([title, picture, new Column(2) { name, objective }, progress, reward, doublePayoutTag]);
    }

    /// <summary>The outing on which it is shown, if any: a new challenge's clock starts at the outing's time.</summary>
    public Game? Outing { get; init; }

    /// <summary>Shows what an outing is about. A solo outing's challenge counts as seen from now on.</summary>
    public void SetOuting(Game game)
    {
        // Hides the sheet for a solo game without a challenge and for other kinds of game;
        // SetActiveTournament shows it again for a tournament.
        Shown = game is SoloGame { CurrentChallenge: not null };
        if (game is SoloGame { CurrentChallenge: { } data } solo)
        {
            SetChallengeLocation(game.Location, data, game.SaveGame!);
            solo.ChallengeSeen = true;
        }
        else if (game is TournamentGame entry)
        {
            SetActiveTournament(entry.Tournament);
        }
    }

    public void SetChallengeLocation(LakeLocation location, ChallengeData data, SaveGame saveGame)
    {
        (this.location, this.saveGame) = (location, saveGame);
        // Data without a challenge of its own is shown as the default challenge.
        var challenge = data.Challenge ?? Challenge.DefaultChallenge;
        var (reached, total) = (challenge.GetCurrentDisplayValue(data, saveGame), challenge.DisplayTotal);
        objective.Value = challenge.GetGoalText(null, saveGame);
        // Off an outing the clock stands at the time stored with the last game.
        var gameTime = Outing?.TimeElapsed ?? data.LastGameTime;
        title.Value = challenge.HasTimeLimit
            ? $"{data.Title}: {challenge.GetTime(challenge.TimeAllowed - data.TimeLeft(gameTime))} left"
            : data.Title;
        name.Value = challenge.Name ?? "";
        ShowQuarry(challenge, location);
        progressAmount.Value = challenge.GetProgressText(data, saveGame);
        // A total below 1 gives a full bar and avoids dividing by zero.
        progressBar.Value = total < 1 ? 1 : reached / total;
        // An achievement challenge passes null, so its awards are not listed here.
        awards.Show(challenge is AchievementChallenge ? null : challenge.Awards);
        // Brings back the rows that SetActiveTournament hides, as one sheet may show both in turn.
        progress.Shown = true;
        reward.Shown = true;
        doublePayoutTag.Shown = challenge.DoublePayout;
        skipButton.Shown = challenge.Skippable;
        // The button stays visible at a locked location but can't be pressed.
        skipButton.Interactable = saveGame.Lakes.GetLocationStatus(location) != LakeData.LocationStatus.Locked;
    }

    /// <summary>Whether the picture, if there is one, has been taken. It is asked for.</summary>
    public bool HasPicture() => picture.Sprite?.MakeReady() ?? true;

    /// <summary>Shows a fish of this place that counts for the challenge.</summary>
    void ShowQuarry(Challenge challenge, LakeLocation place)
    {
        // Small sheets hide the picture, so no icon is looked up or loaded for them.
        if (!picture.Shown)
            return;
        // OfType drops the ids for which the catalogue has no fish.
        var fish = place.GetFishInLocation().Select(id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>();
        // Without a list of types the place's first fish is taken; otherwise the first whose ID or
        // type is listed. No match leaves null.
        var quarry = fish.FirstOrDefault(one =>
            challenge.FishTypes is not { } types || types.Contains(one.ID) || types.Contains(one.FishType)
        );
        // The trophy stands in when no fish matches or the challenge is an achievement. Loading
        // the icon below relies on this: quarry may be null there unless the trophy has already
        // filled the sprite.
        var show = picture.Await(quarry == null || challenge is AchievementChallenge ? Icons.Trophy : null);
        if (picture.Sprite == null)
            quarry!.LoadIcon(show);
    }

    /// <summary>Shows a tournament's condition in place of a challenge.</summary>
    public void SetActiveTournament(HalvikTournament tournament)
    {
        title.Value = "Objective";
        name.Value = Text.AsWritten(tournament.Title);
        objective.Value = Text.AsWritten(tournament.Condition);
        picture.Sprite = Icons.Trophy;
        picture.Colour = Palette.Gold;
        Shown = true;
        progress.Shown = false;
        reward.Shown = false;
        doublePayoutTag.Shown = false;
    }

    /// <summary>
    /// The swap is handed over as a callback, so it may run when the sheet is already gone.
    /// </summary>
    public void WatchSkipChallengeVideo() => new AppIncentivizedVideoLoader(SkipAdPointName, SelectNewChallenge, saveGame).LoadVideo();

    public void SelectNewChallenge()
    {
        // Without a place and a save there is no challenge to swap.
        if (location == null || saveGame == null)
            return;
        SoundManager.PlaySound(SoundEffect.ChallengeSkipped);
        // The skip is carried out even if the sheet has been destroyed meanwhile; the Exists
        // checks guard the steps after it.
        var next = saveGame.Challenges.SkipChallenge(location);
        // The attempt starts before the sheet is filled again, so that the display reads the data
        // of a started challenge.
        if (Outing != null && this.Exists())
            next.StartChallengeAttempt(Outing.TimeElapsed);
        if (this.Exists())
            SetChallengeLocation(location, next, saveGame);
    }
}
