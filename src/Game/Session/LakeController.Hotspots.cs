using Vantor.Engine;
using Vantor.Ui;

/// Where fish gather: the active hotspot of the outing, and the secret one of the day.
public sealed partial class LakeController
{
    const float SmallestSecretHotspot = .5f, LargestSecretHotspot = 1.25f;

    SceneObject? secretHotspotMarker;

    void PlaceActiveHotspot()
    {
        for (var attempt = 1; !LakeCastArea.SetActiveHotspot(GlobalRandom.Range(0, LakeCastArea.CastAreas.Length), force: attempt == HotspotTries); attempt++) { }
        var population = Game.Location.GetPopulation();
        VeveduZoz.Instance.Fish.Get(population[GlobalRandom.Range(0, population.Count)].FishID)?.LoadPrefab(fish =>
        {
            var marker = new SceneObject("HotspotMarker");
            if (fish != null)
                marker.Add(Hotspots.JumpingFish(fish));
            if (Game is TutorialGame || Game.Player.HasFishFinder)
                marker.Add(Hotspots.Glow.Clone());
            marker.Transform.Position = LakeCastArea.GetAreaCenter(LakeCastArea.ActiveHotspot);
            AboveWaterContainer.Add(marker);
        });
    }

    void SetupSecretHotspot()
    {
        SetSecretHotspot(SaveGame.Lakes.GetDateForSecretHotspot(Game));
        ShowSecretHotspotMarker();
    }

    /// The same for everybody on that day.
    void SetSecretHotspot(DateTime day)
    {
        var state = GlobalRandom.State;
        GlobalRandom.Seed(unchecked((int)(day.Date.Ticks / TimeSpan.TicksPerSecond) + Game.Location.SortOrder));
        var (angle, distance) = (GlobalRandom.Value, GlobalRandom.Value);
        LakeCastArea.SetSecretHotspot(angle, distance, Maths.Lerp(SmallestSecretHotspot, LargestSecretHotspot, GlobalRandom.Value));
        GlobalRandom.State = state;
    }

    /// Once the player has found it.
    void ShowSecretHotspotMarker()
    {
        if (secretHotspotMarker != null || !SaveGame.Lakes.HasDiscoveredSecretHotspot(Game))
            return;
        secretHotspotMarker = AboveWaterContainer.Add(Hotspots.SecretGlow.Clone());
        secretHotspotMarker.Transform.Position = LakeCastArea.SecretHotspot;
    }

    /// A hotspot that was found on another day can be kept, for a video.
    public void ResolveSecretHotspot(Action onFinish)
    {
        if (!SaveGame.Lakes.SecretHotspotNeedsResolution(Game))
        {
            onFinish();
            return;
        }
        SaveGame.Lakes.ResolveSecretHotspot(Game, refreshed: false);
        SetupSecretHotspot();
        onFinish();
    }
}
