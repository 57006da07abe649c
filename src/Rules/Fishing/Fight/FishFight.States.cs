using System.Numerics;
using Vantor.Engine;

namespace Halvik;

public sealed partial class FishFight
{
    /// <summary>
    /// What a hooked fish is up to. A state answers all that the rules of the fight ask about it; what it leaves open is as in an ordinary
    /// fight. It ends when it, or something that happens to the fish, enters another one.
    /// </summary>
    abstract class State(FishFight fish)
    {
        protected FishFight Fish { get; } = fish;
        protected FishCourse Course => Fish.course;

        /// <summary>
        /// Whether no reel can move the fish, which does not tire it either. A dart takes line in every state, until the fish is tired from it.
        /// </summary>
        public virtual bool IsUnbeatable => Fish.darting && !Fish.IsExhausted;

        /// <summary>The force with which an unbeatable fish strains a line that is held. Usually the line just runs off the reel.</summary>
        public virtual float UnbeatablePull => 0;

        /// <summary>Whether the fish pulls line off the reel, even if it is not darting.</summary>
        public virtual bool TakesOff => false;

        /// <summary>Whether the fish has panicked, after which it no longer darts.</summary>
        public virtual bool IsPanicky => false;

        /// <summary>Whether the fish may be behind the boat, where it breaks the line otherwise.</summary>
        public virtual bool SwimsAnywhere => false;
        public virtual bool StaysInWater => true;
        public virtual bool MayPanic => true;

        /// <summary>How fast the fish tires while nobody pulls it. Most tire only to half.</summary>
        protected virtual float OwnEffort => Fish.exhaustion < Fish.referenceExhaustionTime / 2 ? 1 : 0;

        public virtual void Begin() { }

        /// <summary>Tires the fish, or lets it rest, and returns its strength, which is 1 when it is fresh.</summary>
        public virtual float Tire(float dt)
        {
            if (IsUnbeatable)
            {
                Fish.exhaustion = Fish.darting ? Fish.exhaustion + dt : 0;
                return 1;
            }
            if (Fish.IsExhausted)
            {
                Fish.darting = false;
                Rest(dt);
            }
            else
                Fish.exhaustion += dt * (Fish.ExhaustionForce > 0 ? Fish.ExhaustionForce + 1 : OwnEffort);
            return 1 - Fish.exhaustion / Fish.referenceExhaustionTime;
        }

        /// <summary>Lets a tired fish rest for a while, after which it fights again with less strength.</summary>
        protected virtual void Rest(float dt)
        {
            if (Fish.RestTimeRemaining <= 0)
            {
                Fish.RestTimeRemaining =
                    Fish.referenceRestTime + Fish.currentWind - 1 + Fish.chance.Between(.8f, 1.2f) * .25f * Fish.panickyCount;
                Course.Stop();
                Course.StartRestingAnimation();
                return;
            }
            Fish.RestTimeRemaining -= dt;
            if (Fish.Resting)
                return;
            Fish.exhaustion = Fish.RestTimeRemaining = 0;
            Course.Forget();
            Fish.StartWind(Fish.currentWind + 1);
        }

        /// <summary>Chooses where the fish swims for the next second or two.</summary>
        public virtual void ChooseHeading() => Course.Run(Fish.Position);

        public virtual void ChooseRise(float dt) => Course.ChooseRise();

        /// <summary>How the fish lies in the water, or above it, when it looks ahead.</summary>
        public virtual Quaternion Lie(Quaternion ahead) => ahead;

        /// <summary>What the fish does about being near the boat, or far from it. Usually it may leap, or panic.</summary>
        public virtual void ReactToDistance(float distance)
        {
            if (distance * distance < Fish.SqrJumpStartDistance)
                Fish.StartJump();
            else if (distance < Fish.panicDistance && MayPanic)
                Fish.Enter(new Panicking(Fish));
        }
    }

    /// <summary>The fish swims away from the boat, to the distance at which the fight begins.</summary>
    sealed class SwimmingOut(FishFight fish) : State(fish)
    {
        public override bool IsUnbeatable => true;
        public override bool SwimsAnywhere => true;

        public override void ChooseHeading() => Course.SwimOut();

        public override void ReactToDistance(float distance)
        {
            if (distance >= Fish.minDistance)
                Fish.Enter(new InFight(Fish));
        }
    }

    /// <summary>The fish fights until it is tired, rests, and fights again with less strength.</summary>
    sealed class InFight(FishFight fish) : State(fish)
    {
        /// <summary>A dart goes on whatever the reel does, but strains the line only with the fish's own strength.</summary>
        public override float UnbeatablePull => Fish.windMultiplier * Fish.referenceFightForce;
    }

    /// <summary>The fish, close to the boat, makes a last run with double strength.</summary>
    sealed class Panicking(FishFight fish) : State(fish)
    {
        public override bool IsPanicky => true;
        public override bool TakesOff => true;
        protected override float OwnEffort => .75f;

        public override void Begin()
        {
            Fish.panickyCount++;
            Course.Flee();
            Fish.panicDistance = -1;
            Fish.referenceExhaustionTime = Fish.ReferenceFish.PanickyExhaustionTime[Fish.FishEntry];
            Fish.exhaustion = Fish.RestTimeRemaining = 0;
            Fish.windMultiplier = 2;
        }

        protected override void Rest(float dt) => Fish.Enter(new Spent(Fish));
    }

    /// <summary>The fish rests for long after its panic, so that it can be hauled in.</summary>
    sealed class Spent(FishFight fish) : State(fish)
    {
        public override bool IsPanicky => true;

        public override void Begin()
        {
            Course.StartRestingAnimation();
            Fish.windMultiplier = 0;
            Fish.RestTimeRemaining = MathF.Sqrt(Fish.panickyCount) * Fish.chance.Next(10, 15);
        }

        public override float Tire(float dt)
        {
            Fish.RestTimeRemaining -= dt;
            if (Fish.Resting)
                return 0;
            Fish.exhaustion = Fish.RestTimeRemaining = 0;
            Fish.ResetFishFight();
            return Fish.state.Tire(dt);
        }
    }

    /// <summary>The line has snapped, and the fish swims away.</summary>
    sealed class Free(FishFight fish) : State(fish)
    {
        public override bool IsUnbeatable => true;
        public override bool SwimsAnywhere => true;
        public override bool MayPanic => false;
    }

    /// <summary>The fish rises out of the water, flies, and falls back. It interrupts another state, with which the fish then goes on.</summary>
    sealed class Leap(FishFight fish) : State(fish)
    {
        const float FinishDepth = -3;

        /// <summary>Degrees by which a leaping fish lies on its side.</summary>
        const float Roll = 55;

        /// <summary>Seconds since the fish broke the surface.</summary>
        public float Elapsed { get; private set; }

        public override bool IsUnbeatable => true;
        public override bool SwimsAnywhere => true;
        public override bool StaysInWater => false;

        public override void Begin()
        {
            Fish.exhaustion = Fish.RestTimeRemaining = 0;
            Course.Forget();
        }

        public override float Tire(float dt)
        {
            Fish.exhaustion = 0;
            return 1;
        }

        public override void ChooseHeading() => Course.Leap(Fish.Position);

        /// <summary>Lets the fish fly, and fall back until it is deep enough, or at the ground.</summary>
        public override void ChooseRise(float dt)
        {
            if (Fish.JumpElapsedPercent >= 1)
            {
                Course.Rise = FallDownAfterJumpSpeed;
                var touchesGround = Fish.water.KeepFishInWater(Fish.Position).Y > Fish.Position.Y;
                if (Fish.Position.Y < FinishDepth || touchesGround)
                    End(dt);
            }
            else if (Fish.Position.Y > 0 || Elapsed > 0)
            {
                Elapsed += dt;
                Course.Rise = Maths.Lerp(FishCourse.SwimUpToJumpSpeed, FallDownAfterJumpSpeed, Fish.JumpElapsedPercent);
            }
        }

        void End(float dt)
        {
            Fish.leap = null;
            Fish.BigJump = Fish.DrawBigJump();
            Course.Forget();
            // A dart that the player won in mid-leap: the rest for it begins now.
            if (Fish.Resting)
                Fish.exhaustion = Fish.referenceExhaustionTime;
            Fish.state.ChooseRise(dt);
        }

        /// <summary>Lying on its side also makes the fish come round more slowly.</summary>
        public override Quaternion Lie(Quaternion ahead) =>
            ahead * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.CopySign(Roll * Maths.ToRadians, Course.Heading.X));

        public override void ReactToDistance(float distance) { }
    }
}
