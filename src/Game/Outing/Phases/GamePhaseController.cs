using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Changes between the phases of the fishing, which are components of its object. One of them is enabled at a time.</summary>
public sealed class GamePhaseController : Component
{
    public required LakeController LakeController { get; init; }
    public GenericPhase? PreviousPhase { get; private set; }
    public GenericPhase? CurrentPhase { get; private set; }

    /// <summary>Whether the player has left at a moment that could not be paused, as while the lure flies.</summary>
    bool isPauseDue;

    /// <summary>Builds all phases of an outing, each with the component that moves the camera meanwhile.</summary>
    public static GamePhaseController Build(LakeController lake)
    {
        var aiming = new StaticCameraController { Lake = lake };
        var flight = new FollowLureOnCastCameraController { Lake = lake, TimeController = lake.SlowMotion };
        var jigging = new JiggingCameraController
        {
            Lake = lake,
            FollowSpeed = 7,
            RotateSpeed = 50,
        };
        var fight = new FishFightCameraController { Lake = lake };
        var netting = new LandingCameraController { Lake = lake };
        var caught = new FishCaughtCameraController { Lake = lake };
        var holder = new SceneObject("Cameras", lake.SlowMotion);
        foreach (var camera in new CameraController[] { aiming, flight, jigging, fight, netting, caught })
        {
            camera.Enabled = false;
            holder.Add(camera);
        }
        var controller = new GamePhaseController { LakeController = lake };
        var phases = new SceneObject("Phases", controller, new FishingSoundManager(), new ReelSoundManager()) { holder };
        foreach (
            var phase in new GenericPhase[]
            {
                new WelcomePhase { CameraController = aiming },
                new ChooseEquipmentPhase { CameraController = aiming },
                new CastLinePhase { CameraController = aiming },
                new BeforeJiggingPhase { CameraController = flight },
                new JiggingPhase { CameraController = jigging },
                new HookPhase { CameraController = jigging },
                new FightingPhase { CameraController = fight },
                new LineSnappedPhase { CameraController = fight },
                new LineSpitPhase { CameraController = fight },
                new NetPhase { CameraController = netting },
                new FishCaughtPhase { CameraController = caught },
                new PausedPhase(),
                new TournamentProgressPhase { RestingCamera = aiming },
            }
        )
        {
            phase.Enabled = false;
            phases.Add(phase);
        }
        return controller;
    }

    protected override void OnStart()
    {
        Zereze.Instance.OnPause += PauseWhenLeavingGame;
        Zereze.Instance.OnUnfocus += PauseWhenLeavingGame;
    }

    protected override void OnDestroy()
    {
        Zereze.Instance.OnPause -= PauseWhenLeavingGame;
        Zereze.Instance.OnUnfocus -= PauseWhenLeavingGame;
    }

    protected override void OnUpdate()
    {
        if (isPauseDue)
            PauseWhenLeavingGame();
    }

    /// <summary>Pauses as soon as it is possible, unless the player is back by then.</summary>
    void PauseWhenLeavingGame()
    {
        isPauseDue = (App.IsPaused || !App.HasFocus) && CurrentPhase is not PausedPhase;
        if (
            isPauseDue
            && LakeController.Tutorials.CanPause
            && LakeController.Status.PauseButtonVisible
            && !Clock.IsHeld
            && !StaticDialog.ActiveStaticDialog.Exists()
        )
            Get<PausedPhase>()?.Pause();
    }

    /// <summary>Hands the lure of a new cast to every phase and camera.</summary>
    public void LureCreated(LureBehavior lure)
    {
        foreach (var phase in Object.Components.OfType<GenericPhase>())
            phase.LureCreated(lure);
        foreach (var camera in Object.GetAllBelow<CameraController>())
            camera.LureCreated(lure);
    }

    /// <summary>
    /// Enables a phase and disables all others. With `reset` the enabled phase begins anew. Null when there is no such phase.
    /// </summary>
    public T? SwitchToPhase<T>(bool reset = false)
        where T : GenericPhase => (T?)SwitchToPhase(typeof(T), reset);

    /// <summary>Switches to a phase that is told before what it is about, such as its fish.</summary>
    public void SwitchToPhase<T>(Action<T> prepare, bool reset = false)
        where T : GenericPhase
    {
        prepare(Object.Require<T>());
        SwitchToPhase<T>(reset);
    }

    public GenericPhase? SwitchToPhase(Type newPhaseType, bool reset = false)
    {
        var phases = Object.Components.OfType<GenericPhase>().ToList();
        if (phases.Find(newPhaseType.IsInstanceOfType) is not { } target)
            return null;
        PreviousPhase = null;
        foreach (var phase in phases)
            if (phase.Enabled && (phase != target || reset))
            {
                if (phase != target)
                    PreviousPhase = phase;
                phase.Enabled = false;
            }
        CurrentPhase = target;
        target.Enabled = true;
        LakeController.SaveGame.Tutorials.Step(TutorialStep.PhaseChange, target);
        LakeController.Tutorials.SwitchedToPhase(target);
        Get<FishingSoundManager>()?.SwitchedToPhase(target);
        return target;
    }

    public void EscapePressed()
    {
        if (!LakeController.Tutorials.CanPause)
            return;
        if (LakeController.Status.PauseButtonVisible || CurrentPhase is PausedPhase)
            Get<PausedPhase>()?.TogglePaused();
        else
            ResetPhase();
    }

    /// <summary>Does what the phase provides for a player who wants out of it.</summary>
    public void ResetPhase()
    {
        if (CurrentPhase is { Enabled: true } phase)
            phase.Reset();
    }
}
