using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

public sealed partial class FishCaughtData
{
    /// <summary>One landed fish, with what it was caught on and where.</summary>
    public sealed class FishCaughtEntry
    {
        public SavableFishEntry Fish = new();

        [Optional]
        public string? Lure;

        [Optional]
        public string? Rod;

        [Optional]
        public string? Reel;

        [Optional]
        public string? Line;

        [Optional]
        public string? Location;

        /// <summary>The name of a legendary fish; null for others.</summary>
        [Optional]
        public string? LegendaryName;
        public DateTime DateCaught;

        /// <summary>`KnownTime.GuessedAt` of the date.</summary>
        [Optional]
        public string? GuessedAt;

        public FishCaughtEntry() { }

        public FishCaughtEntry(FishEntry fish, Game? game, DateTime caught, string? legendaryName = null)
        {
            (Fish, DateCaught, LegendaryName) = (new(fish), PropertyList.NearestPListDateTime(caught), legendaryName);
            GuessedAt = KnownTime.GuessedAt;
            if (game == null)
                return;
            Lure = game.Player.FinalLure?.ID;
            Rod = game.Player.SelectedRod?.ID;
            Reel = game.Player.SelectedReel?.ID;
            Line = game.Player.SelectedLine?.ID;
            Location = game.Location.ID;
        }

        /// <summary>Corrects a guessed date, and one that a wrong time has left in the future.</summary>
        public void CorrectDate(KnownTime time)
        {
            if (GuessedAt != null || DateCaught.IsAheadOf(time.Now))
                DateCaught = PropertyList.NearestPListDateTime(
                    time.FindMoment(DateCaught, GuessedAt) ?? time.Now - TidehaulManager.TotalWaitTimeForFish(this)
                );
            GuessedAt = null;
        }

        /// <summary>The lake at which the fish was caught; null for a place that the catalogue does not know.</summary>
        public Lake? GetLake() => VeveduZoz.Instance.LakeLocations.Get(Location)?.Lake;

        public bool Validate() =>
            Fish != null && Enum.IsDefined(Fish.Level) && DateCaught != default && DateCaught <= TimeManager.LatestDate;

        /// <summary>Everything but the date, which is corrected without any play.</summary>
        internal (SavableFishEntry, string?, string?, string?, string?, string?, string?) Landed =>
            (Fish, Lure, Rod, Reel, Line, Location, LegendaryName);

        public override string ToString() => $"{Fish} at {Location} on {DateCaught}";

        public override bool Equals(object? obj) =>
            obj is FishCaughtEntry other && (Landed, DateCaught).Equals((other.Landed, other.DateCaught));

        public override int GetHashCode() => Landed.GetHashCode();
    }
}
