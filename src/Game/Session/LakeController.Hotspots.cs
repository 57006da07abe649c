using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;

/// <summary>Where fish gather: the active hotspot of the outing, and the secret one of the day.</summary>
public sealed partial class LakeController
{
    const string KeepHotspotAdPoint = "keepSecretHotspot";
    const float SmallestSecretHotspot = .5f,
        LargestSecretHotspot = 1.25f;

    SceneObject? secretHotspotMarker;

    public SceneObject? ActiveHotspotMarker { get; private set; }

    void PlaceActiveHotspot()
    {
        for (
            var attempt = 1;
            !LakeCastArea.SetActiveHotspot(GlobalRandom.Range(0, LakeCastArea.CastAreas.Length), force: attempt == HotspotTries);
            attempt++
        ) { }
        var population = Game.Location.GetPopulation();
        VeveduZoz
            .Instance.Fish.Get(population[GlobalRandom.Range(0, population.Count)].FishID)
            ?.LoadPrefab(fish =>
            {
                var marker = ActiveHotspotMarker = new SceneObject("HotspotMarker");
                if (fish != null)
                    marker.Add(Hotspots.JumpingFish(fish));
                if (Game is TutorialGame || Game.Player.HasFishFinder)
                    marker.Add(Hotspots.Glow.Clone());
                marker.Transform.Position = LakeCastArea.GetAreaCenter(LakeCastArea.ActiveHotspot);
                AboveWaterContainer.Add(marker);
            });
    }

    /// <summary>Makes that slice of the water the one with the hotspot.</summary>
    public void SwitchToHotspot(int slice)
    {
        LakeCastArea.SetActiveHotspot(slice, force: true);
        ActiveHotspotMarker?.Transform.Position = LakeCastArea.GetAreaCenter(slice);
    }

    /// <summary>Help with casting, from the next aim until a cast lands in a hotspot.</summary>
    public void StartHotspotTutorial()
    {
        if (Tutorials.Object.GetBelow<ForceHotspotTutorial>() != null)
            return;
        LessonTemplates.AddTo(Tutorials.Object, LessonTemplates.RescueHotspot);
        // It allows no cast before it has begun.
        if (Tutorials.CurrentPhase is CastLinePhase aiming)
            Tutorials.SwitchedToPhase(aiming);
    }

    void SetupSecretHotspot()
    {
        SetSecretHotspot(SaveGame.Lakes.GetDateForSecretHotspot(Game));
        ShowSecretHotspotMarker();
    }

    /// <summary>The same for everybody on that day.</summary>
    void SetSecretHotspot(DateTime day)
    {
        var state = GlobalRandom.State;
        GlobalRandom.Seed(unchecked((int)(day.Date.Ticks / TimeSpan.TicksPerSecond) + Game.Location.SortOrder));
        var (angle, distance) = (GlobalRandom.Value, GlobalRandom.Value);
        LakeCastArea.SetSecretHotspot(angle, distance, Maths.Lerp(SmallestSecretHotspot, LargestSecretHotspot, GlobalRandom.Value));
        GlobalRandom.State = state;
    }

    /// <summary>Once the player has found it.</summary>
    void ShowSecretHotspotMarker()
    {
        if (secretHotspotMarker != null || !SaveGame.Lakes.HasDiscoveredSecretHotspot(Game))
            return;
        secretHotspotMarker = AboveWaterContainer.Add(Hotspots.SecretGlow.Clone());
        secretHotspotMarker.Transform.Position = LakeCastArea.SecretHotspot;
    }

    /// <summary>
    /// A hotspot that was found on another day can be kept, for a video. Asks until the video has been watched or the player gives up.
    /// </summary>
    public void ResolveSecretHotspot(Action onFinish, IncentivizedAdResult? previousAttempt = null)
    {
        if (!SaveGame.Lakes.SecretHotspotNeedsResolution(Game))
            onFinish();
        else if (previousAttempt == IncentivizedAdResult.ContentUnavailable)
            GameMessages.QueueMessage(IncentivizedVideoLoader.ExplainUnavailable(), Answer);
        else
            GameMessages.QueueMessage(new PrefabDialogMessage(KeepHotspotDialog.Template), Answer);

        void Answer(MessageQueue.MessageResult answer)
        {
            if (answer.Result == DialogResult.Yes)
                new AppIncentivizedVideoLoader(KeepHotspotAdPoint, VideoEnded, SaveGame).LoadVideo();
            else
                Resolve(keeps: false);
        }

        void VideoEnded(IncentivizedAdResult result)
        {
            if (!this.Exists())
                return;
            if (result == IncentivizedAdResult.Completed)
                Resolve(keeps: true);
            else
                ResolveSecretHotspot(onFinish, result);
        }

        void Resolve(bool keeps)
        {
            SaveGame.Lakes.ResolveSecretHotspot(Game, keeps);
            SetupSecretHotspot();
            onFinish();
        }
    }
}
