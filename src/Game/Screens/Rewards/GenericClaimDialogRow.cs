using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// A row of the chest: a picture, a title with one line of text, and then a meter or the green button that names what it brings.
/// </summary>
public abstract class GenericClaimDialogRow : Widget
{
    public const string ClaimedNotification = "ClaimRowClaimed";

    const float RowHeight = 130,
        Spacing = 14;

    readonly Group fading = new();
    readonly Strip strip;
    readonly AwardRow offered = new(36) { TakesSurfaceInk = true },
        promised = new(30);
    readonly Meter progressBar = new(face: Face.Gold) { Width = 220 };
    readonly Text progressAmount = new("", 32) { Wrap = false };
    readonly Column progressBox;

    /// <summary>The particles are not part of the strip, so that they don't fade with it.</summary>
    readonly Particles bubbles = new("shapes/spark", Icons.Star)
    {
        At = Place.TopRight(80, 30),
        Size = new(260, 70),
        Colours = [Palette.Gold, Palette.Orange, Palette.Green],
        Lifetime = (.35f, .6f),
        Speed = (200, 620),
        Drag = 4,
        Growth = .4f,
        UnscaledTime = true,
    };

    protected GenericClaimDialogRow()
    {
        Height = RowHeight + Spacing;
        ClaimButton = new Button("Claim", Face.Green, pressed: ClaimAward)
        {
            Name = "Claim",
            IsPressedInARow = true,
            Height = 84,
            LabelSize = 40,
            Shown = false,
            Children = { offered },
        };
        progressBox = new Column(8)
        {
            Align = Align.End,
            Shown = false,
            Children =
            {
                promised,
                new Row(16) { progressAmount, progressBar },
            },
        };
        Headline = new Row(18) { Pack = Align.Start, Children = { Title, Location } };
        PictureCell = new Inset
        {
            Size = new(102),
            Padding = 0,
            Radius = 20,
            Children = { Icon },
        };
        strip = new Strip
        {
            At = Place.FillTop(),
            Height = RowHeight,
            Padding = new Edges(14, 0, 24, 0),
            Components = { fading },
            Children =
            {
                PictureCell,
                new Column(0)
                {
                    Grow = 1,
                    Align = Align.Stretch,
                    Children = { Headline, Description },
                },
                Extras,
                progressBox,
                ClaimButton,
            },
        };
        Children.Add([strip, bubbles]);
    }

    public Text Title { get; } = new("", 42) { Wrap = false, ShrinkToFit = true };
    public Note Location { get; } = new("", 30) { Wrap = false, ShrinkToFit = true };
    public Text Description { get; } =
        new("", 32, Font.Body)
        {
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };
    public Button ClaimButton { get; }

    /// <summary>The reward that a press claims; null once it is claimed, and while it is still being worked for.</summary>
    public PendingReward? Claimable { get; protected set; }
    public bool Hiding { get; private set; }

    protected Row Headline { get; }
    protected Inset PictureCell { get; }
    protected Picture Icon { get; } = new() { Size = new(66) };

    /// <summary>The place before the meter or the button for what only one kind of row has.</summary>
    protected Row Extras { get; } = new(16);

    protected void SetPicture(Sprite icon, Colour ground) => (Icon.Sprite, Icon.Colour, PictureCell.Colour) = (icon, Palette.Cream, ground);

    protected void ShowTexts(PendingReward reward) =>
        (Title.Value, Location.Value, Description.Value) = (
            reward.Title,
            Text.AsWritten(reward.Location),
            Text.AsWritten(reward.Description)
        );

    protected void ShowClaimButton(AwardData? award)
    {
        offered.Show(award);
        offered.Shown = award is { Count: > 0 };
        (ClaimButton.Shown, progressBox.Shown, strip.IsLit) = (true, false, true);
    }

    protected void ShowProgress(AwardData? award, float fraction, string amount)
    {
        promised.Show(award);
        (progressBar.Value, progressAmount.Value) = (fraction, amount);
        (ClaimButton.Shown, progressBox.Shown, strip.IsLit) = (false, true, false);
    }

    protected void ShowNothingToClaim() => ClaimButton.Shown = progressBox.Shown = strip.IsLit = false;

    /// <summary>Claims the reward, which pays what it is worth at this moment. A refused claim is explained and changes nothing.</summary>
    public virtual void ClaimAward()
    {
        if (Claimable is not { SaveGame: var saveGame } reward)
            return;
        var award = reward.Award;
        if (award == null || !award.IsValid(saveGame))
        {
            StandardDialog.ExplainWhyAwardCantBeClaimed(saveGame, award);
            return;
        }
        if (!CurrencyFlights.Pay(saveGame, award, ClaimButton, reward.Claim))
            return;
        Claimable = null;
        ReportTournamentPoints(saveGame.GameData.Player);
        AwardSoundManager.PlaySoundForClaimingAward(award);
        bubbles.Emit(22);
        Claimed(saveGame);
        AfterClaim();
    }

    protected virtual void AfterClaim() => MakeDisappear();

    static void ReportTournamentPoints(PlayerData player)
    {
        var points = player.GetLakeTournamentPoints(null);
        AnalyticsEvents.GainedTournamentPoints(player.LastReportedTournamentPoints, points);
        player.LastReportedTournamentPoints = points;
    }

    protected void Claimed(SaveGame saveGame)
    {
        AnalyticsEvents.TutorialEventCompleted(AnalyticsEvents.Tutorial.Shop, "Rewards Claimed");
        saveGame.Tutorials.Step(TutorialStep.RewardClaimed);
        NotificationCenter.DefaultCenter.PostNotification(ClaimedNotification, this);
    }

    /// <summary>Slides the row away while those below move up, so that the next press on the same place claims the next reward.</summary>
    protected void MakeDisappear()
    {
        if (Hiding)
            return;
        Hiding = true;
        fading.TakesPointer = false;
        this.GetActionRunner().UnscaledTime = true;
        var leave = strip.Box.MoveBy(.25f, new(260, 0)).EaseIn() & Tween.Opacity(fading, .25f, [1, 0]);
        this.AddAction((leave & Box.ResizeTo(.22f, new(Size.X, 0)).EaseOut()) + FinishedHiding);
    }

    void FinishedHiding() => Object.Destroy();

    protected override void OnDisable()
    {
        if (Hiding)
            FinishedHiding();
    }

    sealed class Strip() : Row(22)
    {
        /// <summary>Whether the row is lit up, because a reward waits in it.</summary>
        public bool IsLit { get; set; }

        protected override void Paint(Painter painter, Area area)
        {
            painter.Fill(area, 28, IsLit ? Palette.Amount.WithAlpha(.42f) : Palette.PaperCell.WithAlpha(.6f));
            if (IsLit)
                painter.Ring(area, 28, 3, Palette.Gold);
        }
    }
}
