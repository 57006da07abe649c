using System.Numerics;
using Vantor.Engine;

namespace Halvik;

public sealed partial class FreeFish
{
    /// <summary>
    /// Something that a free fish is about. It says how the fish swims meanwhile, and what the lure makes it do next: the same, or another
    /// state.
    /// </summary>
    abstract class State(FreeFish fish)
    {
        protected FreeFish Fish { get; } = fish;

        /// <summary>
        /// What the player is shown of it: the status bar names a fish with an interest, and a strike has a trail. Only one fish at a
        /// time can be in a state that is a strike.
        /// </summary>
        public virtual AttractionType Attraction => AttractionType.None;

        /// <summary>Whether the fish may leave its water. All others swim back, and notice no lure on the way.</summary>
        public virtual bool LeavesWater => false;

        /// <summary>Whether the fish has the lure in its mouth, and so minds nothing else.</summary>
        public virtual bool HoldsLure => false;

        /// <summary>How far the mouth is open, 0 to 1; null while the fish only breathes.</summary>
        public virtual float? MouthBitePercent => null;

        /// <summary>
        /// Changes what the fish is to remember of entering this state. No constructor does, since a state is also made to ask whether the
        /// fish would go on to another one at once.
        /// </summary>
        public virtual void Begin() { }

        /// <summary>Asked in every step, but not while the fish is bored, on its way back, or holds the lure.</summary>
        public virtual State ReactTo(LureInWater lure) =>
            Fish.IsRavenous ? new Striking(Fish)
            : lure.AttractionRadius > 0 && Fish.IsAttracted(lure, lure.AttractionRadius) ? new Circling(Fish)
            : Fish.wandering;

        public abstract void Swim(float dt);
    }

    /// <summary>The fish swims about: straight on for a while, then a turn, and again.</summary>
    sealed class Wandering : State
    {
        // The time at which a straight run ends, also when the fish does something else meanwhile; then seconds of turning.
        float runUntil,
            turned,
            turnDuration,
            yawRate,
            pitchShare;

        public Wandering(FreeFish fish)
            : base(fish) => StartRun();

        void StartRun()
        {
            (runUntil, turned) = (Fish.time + Fish.chance.Between(1.25f, 4), 0);
            turnDuration = Fish.chance.Between(.125f, .75f);
            (yawRate, pitchShare) = (Fish.chance.Between(-Fish.turnDamping, Fish.turnDamping), Fish.chance.Between(-1, 1));
        }

        public override void Swim(float dt)
        {
            var turns = Fish.time >= runUntil;
            Fish.TurnAmount = Maths.MoveTowards(Fish.TurnAmount, turns ? 1 : 0, 3 * dt);
            if (turns)
            {
                Fish.Rotation *= Maths.Euler(pitchShare * Fish.GreatestPitchRate * dt, yawRate * dt, 0);
                turned += dt;
                if (turned > turnDuration)
                    StartRun();
            }
            Fish.SwimAhead(Fish.idleSpeed * dt);
        }
    }

    /// <summary>The fish has left its water and swims back.</summary>
    sealed class Returning(FreeFish fish) : State(fish)
    {
        const int GoalsToChooseFrom = 10;

        public override void Swim(float dt)
        {
            if (!Fish.Water.Contains(Fish.goal))
                ChooseGoal();
            Fish.SwimToGoal(Fish.Position, dt);
        }

        void ChooseGoal()
        {
            for (var i = 0; i < GoalsToChooseFrom && (i == 0 || !Fish.IsInView(Fish.goal)); i++)
                Fish.goal = Fish.Water.RandomPositionInside(Fish.chance);
        }
    }

    /// <summary>A jig has drawn the fish in, which swims around the lure until it is near enough to strike.</summary>
    sealed class Circling(FreeFish fish) : State(fish)
    {
        /// <summary>Seconds until the fish turns elsewhere.</summary>
        const float AttractionIdleTime = 4;

        public override AttractionType Attraction => AttractionType.Interest;

        public override State ReactTo(LureInWater lure) =>
            Fish.IsRavenous || Fish.IsAttracted(lure, Tuning.LureStrikeRadius) ? new Striking(Fish)
            : Fish.time < Fish.interestedUntil || Fish.IsAttracted(lure, lure.AttractionRadius) ? this
            : Fish.wandering;

        public override void Swim(float dt)
        {
            Fish.nextGoalIn -= dt;
            if (Fish.nextGoalIn <= 0 || Vector3.DistanceSquared(Fish.goal, Fish.Mouth) <= 1e-6f)
            {
                Fish.goal = GetRandomPointBetweenStrikeAndAttraction(Fish.Lure!);
                Fish.nextGoalIn = AttractionIdleTime;
            }
            Fish.SwimToGoal(Fish.Mouth, dt);
        }

        Vector3 GetRandomPointBetweenStrikeAndAttraction(LureInWater lure)
        {
            var (attraction, radius) = (lure.TotalFishAttaction(Fish.ReferenceFish), lure.AttractionRadius);
            for (var attempt = 0; attempt < 10; attempt++)
            {
                var distance = Fish.chance.Between(attraction * Tuning.LureStrikeRadius, attraction * radius);
                var point = lure.Position + InsideUnitSphere() * distance;
                var away = (point - Fish.Position) with { Y = 0 };
                if (away.LengthSquared() >= radius * radius / 4 && Fish.Water.IsAtDepth(point))
                    return point;
            }
            return Fish.Water.RandomPositionInside(Fish.chance);
        }

        Vector3 InsideUnitSphere()
        {
            while (true)
            {
                var point = new Vector3(Fish.chance.Between(-1, 1), Fish.chance.Between(-1, 1), Fish.chance.Between(-1, 1));
                if (point.LengthSquared() <= 1)
                    return point;
            }
        }
    }

    /// <summary>The fish rushes at the lure.</summary>
    sealed class Striking(FreeFish fish) : State(fish)
    {
        /// <summary>The squared distance in metres between mouth and lure at which the fish bites.</summary>
        const float SquareDistanceToEat = .005f;

        bool hasReachedLure;

        public override AttractionType Attraction => AttractionType.Strike;
        public override bool LeavesWater => true;

        public override State ReactTo(LureInWater lure)
        {
            if (HasReached(lure))
                return new Biting(Fish);
            if (Fish.IsRavenous || Fish.IsAttracted(lure, Tuning.LureStrikeRadius))
                return this;
            var next = base.ReactTo(lure);
            return next.Attraction == AttractionType.None && Fish.time < Fish.interestedUntil ? this : next;
        }

        /// <summary>A fish that has shot past the lure has it too.</summary>
        bool HasReached(LureInWater lure)
        {
            var fromMouth = Vector3.DistanceSquared(lure.Center, Fish.Mouth);
            return hasReachedLure || fromMouth <= SquareDistanceToEat || Vector3.DistanceSquared(lure.Center, Fish.Position) < fromMouth;
        }

        /// <summary>A fish that loses the lure again turns elsewhere at once.</summary>
        public override void Begin() => Fish.nextGoalIn = 0;

        public override void Swim(float dt)
        {
            Fish.Face(Fish.Lure!.Center);
            var toLure = Fish.Lure.Center - Fish.Mouth;
            hasReachedLure = toLure.Length() <= Fish.attackSpeed * dt;
            if (hasReachedLure)
                Fish.Position += toLure;
            else
                Fish.SwimAhead(Fish.attackSpeed * dt);
        }
    }

    /// <summary>The fish has the lure in its mouth, until it lets go.</summary>
    sealed class Biting(FreeFish fish) : State(fish)
    {
        float elapsed;

        public override AttractionType Attraction => AttractionType.Strike;
        public override bool HoldsLure => elapsed < Fish.BiteWindow;
        public override float? MouthBitePercent => Maths.InverseLerp(.25f * Fish.biteDuration, Fish.biteDuration, elapsed);

        public override void Begin() => Fish.IsRavenous = false;

        public override void Swim(float dt)
        {
            Fish.Face(Fish.Lure!.Center);
            elapsed += dt;
            if (!HoldsLure)
                Fish.boredUntil = Fish.time + BoredDuration;
        }
    }
}
