/*
 * Moves a school by recording its leader. Each update lets the base class move this object, queues
 * its position, rotation and time, and then sets student i to where the leader was i delays ago,
 * shifted by that student's offset. OnStart has to fill the offsets before the first update reads
 * them.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>A school of fish that only decorates: this object leads, and each member follows its path a little later.</summary>
public sealed class SchoolSwimBehavior : FishSwimBehavior
{
    /// <summary>Seconds between one member and the next.</summary>
    const float TimeDelayPerFish = .17f;

    readonly record struct Sample(Vector3 Position, Quaternion Rotation, float Time);

    readonly Queue<Sample> path = new(24);
    Quaternion rotation = Quaternion.Identity;
    Vector3[] offsets = [];

    public required SceneObject[] Students { get; init; }

    /// <summary>
    /// Kept in a field instead of the transform; the students get it through the samples.
    /// </summary>
    public override Quaternion FacingDirection
    {
        get => rotation;
        set => rotation = value;
    }

    protected override Vector3 KeepInWater(Vector3 place) => place;

    protected override float GreatestPitchRate => 5;

    public override void SetActiveLure(LureBehavior activeLure) { }

    public override void SetLake(LakeCastArea castArea, Game game)
    {
        // Read before the base call and put back after it, so that the call cannot change the
        // scale.
        var scale = Transform.LocalScale;
        base.SetLake(castArea, game);
        Transform.LocalScale = scale;
    }

    protected override void OnStart()
    {
        var scale = Transform.LocalScale;
        SetFishEntry(new(Fish.SchoolOfFish, new FishSize(FishSize.Level.Medium, 1)));
        Transform.LocalScale = scale;
        base.OnStart();
        rotation = Quaternion.Identity;
        // Taken once, before Follow overwrites the students' positions. Local x 5 becomes .5
        // beside the path, and this shift does not turn with the leader.
        offsets = [.. Students.Select(student => student.Transform.LocalPosition * .1f)];
    }

    protected override void OnUpdate()
    {
        if (Clock.TimeScale < .1f)
            return;
        base.OnUpdate();
        path.Enqueue(new(Transform.Position, rotation, Clock.Time));
        for (var i = 0; i < Students.Length; i++)
            Follow(Students[i].Transform, offsets[i], Clock.Time - TimeDelayPerFish * i);
        // The limit lies one delay beyond the last student's lag. The sample just queued is never
        // older than it, so Peek always finds one.
        while (path.Peek().Time < Clock.Time - TimeDelayPerFish * Students.Length)
            path.Dequeue();
    }

    void Follow(Transform student, Vector3 offset, float time)
    {
        var before = path.Peek();
        foreach (var sample in path)
        {
            if (sample.Time > time)
            {
                // With samples at 1.00 and 1.02 and a time of 1.015, share is .75: the position is
                // blended three quarters of the way, while the rotation jumps to the nearer
                // sample.
                var share = Maths.InverseLerp(before.Time, sample.Time, time);
                student.Position = offset + Maths.Lerp(before.Position, sample.Position, share);
                student.Rotation = share < .5f ? before.Rotation : sample.Rotation;
                return;
            }
            before = sample;
        }
        // No sample is later than the time, as for student 0, so the newest is used unblended.
        student.Position = offset + before.Position;
        student.Rotation = before.Rotation;
    }
}
