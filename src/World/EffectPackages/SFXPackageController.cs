using Vantor.Engine;

namespace Halvik;

/// <summary>Drives all packages on its object for one anchor; without an `Anchor` that is the parent object.</summary>
public sealed class SFXPackageController : SFXPackage
{
    readonly List<SFXPackage> sfxList = [];
    float timeScale = 1;
    bool isSetUp;

    /// <summary>Triggers all packages at the start.</summary>
    public bool TriggerOnStart { get; set; }

    /// <summary>Starts the controller's own timer, for `AutoOff` and `AutoKill`. The packages stay off.</summary>
    public bool ToggleOnStart { get; set; }

    public bool AutoOff { get; set; }
    public float AutoOffTime { get; set; } = 1;

    /// <summary>Destroys the effect, unless `AutoOff` has stopped the timer before.</summary>
    public bool AutoKill { get; set; }
    public float AutoKillTime { get; set; } = 4;

    /// <summary>Requests that the next frame carries out. `RefreshSetupTest` stays set until it is cleared.</summary>
    public bool TriggerTest { get; set; }
    public bool ToggleTest { get; set; }
    public bool RefreshSetupTest { get; set; }

    /// <summary>Seconds since the last switch-on. Stands still while off.</summary>
    public float Timer { get; private set; }

    public IReadOnlyList<SFXPackage> SfxList => sfxList;

    public void SetTimeScale(float newTimeScale) => timeScale = newTimeScale;

    public void TriggerAll(SceneObject? anchor = null)
    {
        Aim(anchor);
        foreach (var package in sfxList)
            package.Trigger(Anchor);
    }

    public void ToggleAll(bool toggleState, SceneObject? anchor = null)
    {
        if (toggleState && !ToggleState)
            Timer = 0;
        ToggleState = toggleState;
        Aim(anchor);
        foreach (var package in sfxList)
            package.Toggle(toggleState, Anchor);
    }

    /// <summary>Collects the packages anew and sets them up for the anchor.</summary>
    public void RefreshSetup()
    {
        isSetUp = true;
        Anchor ??= Object.Parent;
        sfxList.Clear();
        sfxList.AddRange(Object.Components.OfType<SFXPackage>().Where(package => package != this));
        foreach (var package in sfxList)
        {
            package.Controller = this;
            package.SetUp(Anchor);
        }
    }

    /// <summary>Sets the packages up for an anchor if that has not been done, as an effect may be used before its first frame.</summary>
    void Aim(SceneObject? anchor)
    {
        Anchor = anchor ?? Anchor;
        if (!isSetUp)
            RefreshSetup();
    }

    protected override void OnStart()
    {
        Aim(null);
        if (TriggerOnStart)
            TriggerAll();
        if (ToggleOnStart)
            Toggle(true, null);
    }

    protected override void OnUpdate()
    {
        if (ToggleState)
            RunTimer();
        if (TriggerTest)
            TriggerAll();
        if (ToggleTest)
            ToggleAll(!ToggleState);
        (TriggerTest, ToggleTest) = (false, false);
        if (RefreshSetupTest)
            RefreshSetup();
    }

    void RunTimer()
    {
        Timer += Clock.DeltaTime * timeScale;
        if (AutoOff && Timer > AutoOffTime)
            ToggleAll(false);
        if (AutoKill && Timer > AutoKillTime)
            Object.Destroy();
    }
}

/// <summary>Triggers an effect again and again.</summary>
public sealed class SFXPeriodicTrigger : Component
{
    float timer;

    public required SFXPackageController SfxController { get; init; }

    /// <summary>Seconds.</summary>
    public float Period { get; init; } = 1;

    protected override void OnUpdate()
    {
        timer += Clock.DeltaTime;
        if (timer <= Period)
            return;
        timer = 0;
        SfxController.OrNull()?.TriggerAll();
    }
}
