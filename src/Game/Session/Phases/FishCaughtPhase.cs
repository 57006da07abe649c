/*
 * Ends the fishing with a catch and puts the fish on display. The switch to this phase comes first
 * and ends the game's fishing; SetFish then records lure and fish, points the camera and sets the
 * timer that moves on. In each frame OnUpdate turns the fish by the player's drag, and
 * OnLateUpdate afterwards shifts it back to the angler's hand.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Shows the catch, which the player can turn by dragging, and what it is worth.
[LateOrder(-35)]
public sealed class FishCaughtPhase : InputPhase
{
    const float SpinFromDrag = 300;

    /// Degrees in a sixtieth of a second, and how much of that goes in a second.
    const float FastestSpin = 50, SpinDecay = 100;

    /// <summary>
    /// Null between enabling and SetFish, so the methods that run each frame check it first.
    /// </summary>
    FishFightBehavior? fish;
    float spin, lastX;

    public FishEntry? LastFishCaught { get; private set; }
    public Lure? LastLureWon { get; private set; }
    public override bool Countdown => false;
    protected override bool UseViewportCoordinates => true;

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.CurrentFish = null;
        Lake.FishingLine.AttatchedTo = null;
        Lake.Game.EndFishing(GameFishingEndReason.FishCaught);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Lake.Fisherman.Animator.ShowsCatch = false;
        Lake.Fisherman.Transform.LocalRotation = Quaternion.Identity;
    }

    public void SetFish(FishFightBehavior caught)
    {
        fish = caught;
        LastLureWon = caught.Swimming.AwardedLure;
        Lake.Game.UpdateInventoryForLureFound(LastLureWon);
        LastFishCaught = caught.FishEntry;
        caught.Get<FishThrashBehavior>()?.Enabled = true;
        Lake.Game.CaughtFish(LastFishCaught);
        // The phase must have a FishCaughtCameraController, or this cast throws.
        var camera = (FishCaughtCameraController)CameraController!;
        camera.Target = caught.Object.GetBelow<Renderer>();
        camera.ResumeAnimation();
        Invoke(PressedNext, 4);
    }

    public void PressedNext() => Lake.ResetToFirstPhase(GameFishingEndReason.None);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Positions run from 0 to 1 here, so a drag from .5 to .4 within a frame gives .1 * 300 =
        // 30, and anything beyond a sixth of the width is held at 50. After release the spin falls
        // by 100 a second, so even the fastest ends in half a second.
        spin = InputActive
            ? Math.Clamp((lastX - CurrentPosition.X) * SpinFromDrag, -FastestSpin, FastestSpin)
            : Maths.MoveTowards(spin, 0, SpinDecay * Clock.DeltaTime);
        lastX = CurrentPosition.X;
        fish.OrNull()?.Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, spin * 60 * Clock.DeltaTime * Maths.ToRadians);
    }

    /// The angler's hand stays at its mouth.
    protected override void OnLateUpdate()
    {
        // Adds the gap between hand and mouth instead of setting the position, so the mouth meets
        // the hand however the fish was turned in OnUpdate.
        if (fish.Exists())
            fish.Transform.Position += Lake.Fisherman.DisplayFishPosition.Transform.Position - fish.Mouth.Transform.Position;
    }
}
