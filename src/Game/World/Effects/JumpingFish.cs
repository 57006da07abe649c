/*
 * Shows a decorative fish that leaps out of the water at random intervals. OnStart begins loading
 * the model and Begin adds the hidden fish; until then OnUpdate does nothing. After that one
 * clock, time, drives it all: below zero it counts up through a pause, and from zero to Leap it
 * carries the fish along the arc of At.
 */
using System.Numerics;
using Vantor.Engine;

/// Now and then a fish leaps out of the water near this place.
public sealed class JumpingFish : Component
{
    const float Leap = .95f;

    SceneObject? fish;
    Vector3 from, way;
    float time, height;
    bool isBack;

    /// A species by its id.
    public string Species { get; set; } = "largemouthbass";

    /// Metres around the object, and seconds between leaps.
    public float Radius { get; init; } = 1.3f;
    public (float Least, float Most) Pause { get; init; } = (1.5f, 4.5f);

    protected override void OnStart()
    {
        // Nobody waits for one that only decorates.
        var loading = FishModels.Load(Species);
        StartRoutine(Begin(loading));
    }

    System.Collections.IEnumerator Begin(Task<FishModel> loading)
    {
        yield return Wait.For(loading);
        fish = Object.Add(new SceneObject("Leaping", new FishRenderer(loading.Result) { MouthWeight = 30 }, new FishAnimator { Fighting = true, FightAmount = .5f }) { Active = false });
        time = -GlobalRandom.Range(0, Pause.Most);
    }

    protected override void OnUpdate()
    {
        if (fish == null)
            return;
        var before = time;
        time += Clock.DeltaTime;
        if (time < 0)
            return;
        if (before < 0)
            Take();
        var done = time / Leap;
        fish.Transform.Position = At(done);
        fish.Transform.Rotation = Maths.LookRotation(At(done + .03f) - At(done));
        // At .9 the arc is still .2 of height up and comes down to zero near .95, so the second
        // splash is thrown just ahead of the dive; isBack keeps it to one a leap.
        if (done > .9f && !isBack)
        {
            isBack = true;
            Splash();
        }
        if (done < 1)
            return;
        fish.Active = false;
        time = -GlobalRandom.Range(Pause.Least, Pause.Most);
    }

    void Take()
    {
        var (sin, cos) = MathF.SinCos(GlobalRandom.Range(0, MathF.Tau));
        from = Transform.Position + new Vector3(sin, 0, cos) * (Radius * GlobalRandom.Value);
        way = new Vector3(cos, 0, -sin) * .9f;
        height = GlobalRandom.Range(.45f, .9f);
        (time, isBack) = (0, false);
        fish!.Active = true;
        Splash();
    }

    /// <summary>
    /// The leap has its middle and top over from. At both ends the fish is a quarter of height
    /// below that level, as 1 - 5 * .25 = -.25.
    /// </summary>
    Vector3 At(float done) => from + way * (done - .5f) + new Vector3(0, height * (1 - 5 * (done - .5f) * (done - .5f)), 0);

    void Splash()
    {
        var splash = FishingEffects.LureSplash.Clone();
        splash.Transform.Position = At(time / Leap) with { Y = 0 };
        Object.Scene!.Add(splash);
    }
}
