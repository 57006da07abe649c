/*
 * Shows one tournament as a button whose look follows its state. Initialize reads the state for
 * the current time and derives from it the bell, the meter, the countdown and whether the row can
 * be pressed. When the countdown ends, the row either initializes itself again or asks the list
 * for fresh data through `refreshList`. Initialize has to run before any of the handlers, as they
 * use Tournament.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Util;
using static Halvik.HalvikTournament.UIState;

namespace Halvik;

/// <summary>One tournament in a lake's list, with the time until it starts or closes. Grey while the player cannot open it.</summary>
public sealed class TournamentInformationRow : Button
{
    readonly Text title = new("", 36)
    {
        Grow = 1,
        Align = TextAlign.Left,
        Wrap = false,
        ShrinkToFit = true,
    };
    readonly Pill level = new("", fill: Palette.Deep.WithAlpha(.55f), height: 38);
    readonly CountdownTimer timer = new();
    readonly Meter timeLeft = new(0, Face.Gold, 18)
    {
        Width = 90,
        Grow = 1,
        IsSmooth = false,
    };
    readonly RoundButton notifyStart;
    readonly Action<TournamentInformationRow> refreshList;
    SaveGame saveGame = null!;
    /// <summary>
    /// The state at the last Initialize, not the present one. CountdownFinished needs the old value
    /// to see what has changed.
    /// </summary>
    HalvikTournament.UIState state;

    public TournamentInformationRow(Action<TournamentInformationRow> opened, Action<TournamentInformationRow> refreshList)
        : base("", Face.Blue)
    {
        this.refreshList = refreshList;
        (Height, LabelSize, Pressed) = (102, 24, () => opened(this));
        notifyStart = new RoundButton(Icons.Bell, Face.Blue, RequestNotification, radius: 20) { Name = "Notify" };
        var time = new Text("", 27, Font.Bold) { Wrap = false, Components = { timer } };
        Children.Add(
            new Column(0)
            {
                Grow = 1,
                Align = Align.Stretch,
                Children =
                {
                    new Row(10) { title.Configurable("RowTitle"), level },
                    new Row(14) { Spread = true, Children = { time, timeLeft, notifyStart } },
                },
            }
        );
        // Subscribed here and not in Initialize, which may run many times on one row and would add
        // the handlers again.
        timer.OnTimeElapsed += CountdownElapsed;
        timer.OnCountdownFinished += CountdownFinished;
    }

    public HalvikTournament Tournament { get; private set; } = null!;

    public void Initialize(SaveGame saveGame, HalvikTournament tournament)
    {
        // Compares before the field is overwritten. A row that only changes state, as in
        // CountdownFinished, does not come up anew.
        if (Tournament != tournament)
            ComeUpAnew();
        (this.saveGame, Tournament, state) = (saveGame, tournament, tournament.DisplayState(GameTime.Now));
        var isEligible = saveGame.GameData.Player.Level >= tournament.MinimumLevel;
        (title.Value, level.Text.Value) = (Text.AsWritten(tournament.Title), $"LVL {tournament.MinimumLevel}");
        // The bell needs a player of sufficient level, a tournament that has not started and no
        // notification scheduled so far.
        notifyStart.Shown =
            isEligible && state == NotStarted && !HalvikLocalNotifications.IsTournamentStartNotificationScheduled(tournament);
        Interactable = isEligible && state is (Active or ProcessingResults);
        timeLeft.Shown = state == Active;
        // Set in both cases, as the row may have shown an expired tournament before. Below, an
        // active one counts to BufferedEndDate, while one in processing and an expired one share
        // the last case.
        timer.ExpiredMessage = state == Expired ? "Tournament Over" : "";
        (timer.Format, timer.ToDate) = state switch
        {
            NotStarted => ("Starts in {0}:{1:D2}:{2:D2}", tournament.StartDate),
            Active => ("{0}:{1:D2}:{2:D2} Remaining", tournament.BufferedEndDate),
            _ => ("Processing Results...", tournament.EndDate),
        };
        ConfigurableUIComponent.ApplyAll(Object, tournament.GetViewConfiguration);
    }

    void CountdownElapsed(TimeSpan remaining)
    {
        // With 6 hours remaining of a tournament that lasts 24 the meter stands at .25. The check
        // keeps a length of zero out of the division.
        if (Tournament.EndDate > Tournament.StartDate)
            timeLeft.Value = (float)(remaining / (Tournament.EndDate - Tournament.StartDate));
    }

    void CountdownFinished()
    {
        // From active to processing the tournament stays the same, so the row redraws itself
        // without a fetch. Other endings need new data. A row that was already expired does
        // nothing, so it cannot ask for one fetch after another.
        if (state == Active && Tournament.DisplayState(GameTime.Now) == ProcessingResults)
            Initialize(saveGame, Tournament);
        else if (state != Expired)
            Refresh();
    }

    /// <summary>Has the list fetched anew, since a tournament that starts or ends is followed by another.</summary>
    public void Refresh()
    {
        // Blocks presses while the list is being fetched; the next Initialize decides anew.
        Interactable = false;
        refreshList(this);
    }

    public void RequestNotification()
    {
        HalvikLocalNotifications.ScheduleTournamentStartNotification(Tournament!);
        // Hides the bell at once. Later calls of Initialize keep it hidden because they ask
        // whether the notification is scheduled.
        notifyStart.Shown = false;
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
        painter.Slab(area, 22, face, 7, MathF.Min(sunk, 5), glow, largeShadow: false, onPaper: true);
}
