using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Fires an effect once the timeline has passed `StartPoint`, 0 to 1: a step at 1 never fires.</summary>
public readonly record struct SFXSequencerStep(SFXPackageController SfxController, float StartPoint, bool Toggle)
{
    public float StartPoint { get; } = Maths.Clamp01(StartPoint);
}

/// <summary>Fires effects along a short timeline, in front of the whole interface, and reports the end once.</summary>
public sealed class SFXSequencer : Component
{
    SceneObject? anchorOriginal;
    object? source,
        actionArgument;
    Action<object?>? endAction;
    float sequenceTimer,
        lastSequenceProgress;
    bool isOn,
        sequenceEnded;

    /// <summary>Seconds.</summary>
    public float SequenceTime { get; init; } = 1;
    public float LifetimeAfterSequence { get; init; } = 15;

    public List<SFXSequencerStep> Sequence { get; } = [];

    /// <summary>Hides the anchor and works on a copy. Showing the original again is up to the end action.</summary>
    public bool SeparatesAnchorObject { get; init; } = true;

    /// <summary>The object that the effects act on: the copy, if there is one.</summary>
    public SceneObject? Anchor { get; private set; }

    public float SequenceProgress() => SequenceTime > 0 ? Maths.Clamp01(sequenceTimer / SequenceTime) : 1;

    /// <summary>Starts the timeline. The end action runs only for a `source`, and only while that exists.</summary>
    public void Setup(SceneObject? anchor, object? source, Action<object?>? endAction, object? actionArgument)
    {
        (Anchor, anchorOriginal) = (anchor.OrNull(), anchor.OrNull());
        (this.source, this.endAction, this.actionArgument) = (source, endAction, actionArgument);
        var stage = EffectStage.Require().Front;
        Object.SetParent(stage, keepWorldPose: false);
        if (Anchor != null)
        {
            Object.Box.At = CenterOf(Anchor);
            if (SeparatesAnchorObject)
                SeparateAnchorObject(Anchor, stage);
        }
        foreach (var (controller, _, _) in Sequence)
            if (controller.Anchor == null || controller.Anchor == Object)
            {
                controller.Anchor = Anchor;
                controller.RefreshSetup();
            }
        Activate();
    }

    public void Activate() => isOn = true;

    /// <summary>For trying things out: appends a trigger of the default effect at the beginning.</summary>
    public void AttachNewSfxObject() => Sequence.Add(new(EffectLibrary.AddTo(Object, EffectLibrary.Default), 0, false));

    public void EndSequence()
    {
        if (sequenceEnded)
            return;
        sequenceEnded = true;
        // The `source`, which was to show the original again, is gone.
        if (source is EngineObject { IsDestroyed: true })
            ShowOriginal();
        else if (source != null)
            endAction?.Invoke(actionArgument);
    }

    public void CleanupObjects() => Object.Destroy();

    void SeparateAnchorObject(SceneObject original, SceneObject stage)
    {
        var copy = original.Clone(stage);
        copy.Box.At = CenterOf(original);
        copy.Box.Size = original.Box.Size;
        copy.Transform.LocalRotation = Quaternion.Identity;
        copy.Transform.LocalScale *= original.Parent?.Transform.WorldScale ?? Vector3.One;
        original.Active = false;
        Anchor = copy;
    }

    void ShowOriginal()
    {
        if (SeparatesAnchorObject)
            anchorOriginal.OrNull()?.Active = true;
    }

    static Place CenterOf(SceneObject thing)
    {
        var center = thing.Box.CenterInWindow;
        return Place.On(center.X, center.Y);
    }

    bool HasScreenClosed => anchorOriginal is { IsDestroyed: true } or { Parent.ActiveInHierarchy: false };

    protected override void OnUpdate()
    {
        if (!isOn)
            return;
        if (!sequenceEnded && HasScreenClosed)
        {
            CleanupObjects();
            return;
        }
        sequenceTimer += Clock.DeltaTime;
        var progress = SequenceProgress();
        foreach (var step in Sequence)
            if (step.StartPoint < progress && lastSequenceProgress <= step.StartPoint && step.SfxController.Exists())
                Fire(step);
        lastSequenceProgress = progress;
        if (progress >= 1)
            EndSequence();
        if (sequenceTimer >= SequenceTime + LifetimeAfterSequence)
            CleanupObjects();
    }

    static void Fire(SFXSequencerStep step)
    {
        EngineLog.Write(LogLevel.Info, step.SfxController.Name);
        if (step.Toggle)
            step.SfxController.ToggleAll(true);
        else
            step.SfxController.TriggerAll();
    }

    protected override void OnDestroy()
    {
        if (Anchor != anchorOriginal)
            Anchor?.Destroy();
        if (isOn)
            EndSequence();
    }
}
