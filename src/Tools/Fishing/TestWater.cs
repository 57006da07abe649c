using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>
/// How a fight in a `TestWater` ended. `Tangled`: the fish got behind the boat. `Swallowed`: another fish took it off the hook.
/// </summary>
enum FightEnd
{
    Landed,
    Snapped,
    Tangled,
    Spat,
    Swallowed,
    Cut,
}

/// <summary>A lake that is not drawn: the game's own cast area, lure and fish, stepped as fast as they can be.</summary>
sealed class TestWater : IDisposable
{
    const int FramesPerSecond = 60;

    /// <summary>Seconds until a fish is hooked, by when the other fish have settled and look at a lure.</summary>
    const int SecondsUntilBite = 4;

    /// <summary>How long a usual cast flies. The fish are there from its beginning.</summary>
    const float FlightTime = 1.2f;

    /// <summary>The date of the trials, which decides on the weather and the tip of the week.</summary>
    public static readonly DateTime UsualDate = new(2026, 6, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>The swipes that the first lesson shows.</summary>
    static readonly LureSwipeDirection[] PlainSwipes = [LureSwipeDirection.Left, LureSwipeDirection.Right, LureSwipeDirection.Down];

    readonly Game game;
    readonly Scene scene;
    readonly LakeCastArea castArea;
    readonly FishingLineBehavior line;
    readonly SceneObject boat;

    /// <summary>The player's eye, which follows the lure. Fish that have strayed come back to where it looks.</summary>
    readonly SceneObject eye;
    readonly Lure lure;
    readonly Rod rod;
    readonly AnglerSkill skill;
    readonly Random chance = new(GlobalRandom.Range(0, int.MaxValue));
    readonly Dictionary<FishSwimBehavior, float> comingSince = [];
    FishSwimBehavior? bitten;

    public TestWater(LakeLocation location, Lure lure, Rod rod, FishingLine fishingLine, AnglerSkill skill, DateTime? now = null)
    {
        (this.lure, this.rod, this.skill) = (lure, rod, skill);
        game = new SoloGame(null, location.Lake ?? Lake.DefaultLake, location, now ?? UsualDate);
        Clock.IsStepped = true;
        scene = Scenes.Persistent;
        var place = LakePlaces.All.GetValueOrDefault(location.LocationScene) ?? LakePlaces.All.Values.First();
        var box = place.Cast.Population;
        castArea = LakeCastArea.At(place, new LakeGround(place).HeightAt);
        castArea.PopulationArea = new FishPopulationArea { Size = new(box[1], box[2], box[3]) };
        scene.Add(new SceneObject("Fish", castArea.PopulationArea) { Transform = { Position = new(0, box[0], 0) } });
        boat = scene.Add(new SceneObject("Boat", castArea));
        eye = scene.Add(new SceneObject("Eye", new Camera { FieldOfView = GameplayConfigurationConstants.Instance.CameraJiggingZoomFOV }));
        line = new FishingLineBehavior { Boat = boat, ReferenceLine = fishingLine };
        boat.Add(line);
        NotificationCenter.DefaultCenter.AddObserver(FishBit, FishSwimBehavior.FishBitLureNotification);
        NotificationCenter.DefaultCenter.AddObserver(FishTurned, FishSwimBehavior.FishChangedAttractionStateNotification);
    }

    /// <summary>A water that is fished with the first rod and line for it.</summary>
    public static TestWater WithFirstGear(LakeLocation location, Lure lure, AnglerSkill skill)
    {
        var (salt, gear) = (location.Lake!.IsSaltwater, VeveduZoz.Instance.Inventory);
        return new(
            location,
            lure,
            salt ? gear.GetDefaultSaltwaterRod() : gear.GetDefaultRod(),
            salt ? gear.GetDefaultSaltwaterLine() : gear.GetDefaultLine(),
            skill
        );
    }

    /// <summary>Seconds that the fish of the last cast left for setting the hook.</summary>
    public float LastBiteWindow { get; private set; }

    /// <summary>Seconds for which the fish of the last cast had been after the lure when it bit. The player sees it come.</summary>
    public float LastApproach { get; private set; }

    public void Dispose()
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        castArea.PopulationArea!.Object.Destroy();
        boat.Destroy();
        eye.Destroy();
        World.Step();
    }

    void FishBit(Notification notification) => bitten ??= (FishSwimBehavior)notification.Sender!;

    void FishTurned(Notification notification)
    {
        var fish = (FishSwimBehavior)notification.Sender!;
        if (fish.CurrentAttraction == AttractionType.None)
            comingSince.Remove(fish);
        else
            comingSince.TryAdd(fish, Clock.Time);
    }

    /// <summary>Casts with a flick that misses by an angle in degrees and by a share of the power; with 0 and 0 it is perfect.</summary>
    public CastResult Flick(float angleError, float powerError)
    {
        var power = Vector3.Distance(castArea.CastTarget, boat.Transform.Position) / rod.MaxDistance;
        return castArea.GetCastResult(
            Math.Clamp(angleError / 45, -1, 1),
            Math.Clamp(power * (1 + powerError), 0, 1) * rod.MaxDistance,
            rod
        );
    }

    /// <summary>Puts the reticle where fish jump, as far as the rod reaches.</summary>
    public void AimAtHotspot()
    {
        DrawHotspot();
        castArea.SetCastTarget(castArea.GetAreaCenter(castArea.ActiveHotspot), rod.MaxDistance);
    }

    /// <summary>Puts the reticle anywhere else that the rod reaches, as players do who have not heard of hotspots.</summary>
    public void AimBesideHotspot()
    {
        const float nearest = .3f;
        DrawHotspot();
        do
        {
            var way = Vector3.Lerp(
                castArea.GetAreaLeftEdge(0),
                castArea.GetAreaRightEdge(castArea.CastAreas.Length - 1),
                chance.NextSingle()
            );
            castArea.SetCastTarget(Vector3.Normalize(way) * rod.MaxDistance * chance.Between(nearest, 1), rod.MaxDistance);
        } while (Flick(0, 0).Hotspot != HotspotType.None);
    }

    /// <summary>Leaves one hotspot, as every outing has it.</summary>
    void DrawHotspot() => castArea.SetActiveHotspot(chance.Next(castArea.CastAreas.Length), force: true);

    public CastResult Cast()
    {
        var (angle, power) = skill.DrawFlickError(chance);
        return Flick(angle, power);
    }

    /// <summary>
    /// Casts and works the lure until a fish bites, the lure is back at the boat, or the time is up.
    /// `plain` swipes know no pattern and all count the same, as before the jigging lesson.
    /// </summary>
    public (FishEntry? Fish, float Seconds) FishFor(float seconds, bool plain = false)
    {
        var cast = Cast();
        var swimming = NewLure(cast);
        var hook = swimming.Object;
        Populate(swimming);
        World.Step((int)(FlightTime * FramesPerSecond));

        bitten = null;
        var retrieve = new Retrieve(swimming.InWater, boat.Transform.Position) { IsPlain = plain };
        var (next, frames) = (0, 0);
        var pattern = plain ? PlainSwipes : lure.Pattern;
        var nextSwipe = Clock.Time;
        for (; frames < seconds * FramesPerSecond && bitten == null; frames++)
        {
            if (Clock.Time >= nextSwipe && pattern.Length > 0 && retrieve.CanJig(Clock.Time))
            {
                var angle = skill.DrawSwipeAngle(pattern[next], chance);
                var (swipe, _) = retrieve.Jig(hook.Transform.Position, angle, Clock.Time);
                next = plain || swipe.Step == JigStep.Correct ? (next + 1) % pattern.Length : 0;
                nextSwipe = Clock.Time + skill.SwipePause;
            }
            // The shown pattern begins anew then, and the player with it.
            if (retrieve.Sequence.TimesOut(Clock.Time))
                next = 0;
            swimming.Follow(retrieve, castArea, reels: false);
            LookAt(hook.Transform.Position);
            World.Step();
            if (retrieve.IsReeledIn(hook.Transform.Position))
                break;
        }
        var caught = bitten?.FishEntry;
        LastBiteWindow = bitten?.BiteWindow ?? 0;
        LastApproach = bitten == null ? 0 : Clock.Time - comingSince[bitten];
        Clear(hook);
        return (caught, (float)frames / FramesPerSecond);
    }

    /// <summary>
    /// Hooks a fish where a usual cast lands, and plays the fight to its end or for as long as anybody would.
    /// Unless it is `alone`, the fish of the place swim around it. `LineLeft` is the share of the line's strength that a landed fish left.
    /// </summary>
    public (FightEnd End, float Seconds, float LineLeft) Fight(FishEntry entry, Reel reel, int seed, bool alone)
    {
        const float longest = 600;
        var cast = Flick(0, 0);
        var hook = NewLure(cast);
        bitten = null;
        if (!alone)
        {
            Populate(hook);
            World.Step(SecondsUntilBite * FramesPerSecond);
        }
        var fish = FishWithoutPicture(entry.ReferenceFish!);
        var swimming = fish.Require<FishSwimBehavior>();
        swimming.SetFishEntry(entry);
        castArea.PopulationArea!.Object.Add(fish);
        swimming.SetActiveLure(hook);
        swimming.SetLake(castArea, game);
        var fight = new LineFight(reel, line.ReferenceLine!, boat.Transform.Position, hook.Transform.Position, game.CanFail);
        var hooked = new FishOnLine(fight, hook, castArea);
        hooked.Hook(swimming, seed);
        var trial = new FightTrial(fight, hooked, skill, seed);
        scene.Add(new SceneObject("Fight", trial));
        var frames = 0;
        while (trial.Outcome == FightOutcome.None && bitten == null && frames < longest * FramesPerSecond)
        {
            World.Step();
            frames++;
            // A leaping fish cannot be taken by another one.
            if (fight.Fish.Jumping)
                bitten = null;
        }
        var end = trial.Outcome switch
        {
            FightOutcome.Landed => FightEnd.Landed,
            FightOutcome.Snapped => fight.Fish.ForceLineSnap ? FightEnd.Tangled : FightEnd.Snapped,
            FightOutcome.Spat => FightEnd.Spat,
            _ => bitten != null ? FightEnd.Swallowed : FightEnd.Cut,
        };
        trial.Object.Destroy();
        Clear(hook.Object);
        return (end, (float)frames / FramesPerSecond, end == FightEnd.Landed ? fight.LinePercent : 0);
    }

    /// <summary>Looks at the lure from the boat's side and from its own height, as the game's camera does.</summary>
    void LookAt(Vector3 lure)
    {
        var away = Vector3.Normalize((lure - boat.Transform.Position) with { Y = 0 });
        eye.Transform.Position = lure - away * GameplayConfigurationConstants.Instance.CameraJiggingDistance;
        eye.Transform.Rotation = Maths.LookRotation(away);
    }

    void Populate(LureBehavior hook) =>
        new FishPopulator(game) { MakeFish = FishWithoutPicture }.PopulateLake(castArea, boat.Transform.Position, hook);

    void Clear(SceneObject hook)
    {
        hook.Destroy();
        comingSince.Clear();
        foreach (var fish in castArea.PopulationArea!.Object.Children.ToArray())
            fish.Destroy();
        World.Step();
    }

    LureBehavior NewLure(CastResult cast)
    {
        var swimming = new LureBehavior
        {
            CurrentGame = game,
            OriginalLure = lure,
            CastResult = cast,
            AttachedLine = line,
            ReferenceLakeStatusTime = game.ReferenceTime,
        };
        scene.Add(new SceneObject("Lure", swimming)).Transform.Position = cast.Location with { Y = -lure.BuoyantDepth };
        return swimming;
    }

    static SceneObject FishWithoutPicture(Fish species)
    {
        var mouth = new SceneObject("Mouth")
        {
            Transform = { LocalPosition = new(0, 0, (FishBodies.FindTemplate(species.ResourceName)?.Length ?? 0) / 2) },
        };
        return new SceneObject(species.ID, new FishSwimBehavior { LureAttach = mouth }, new FishFightBehavior { Enabled = false })
        {
            mouth,
        };
    }
}
