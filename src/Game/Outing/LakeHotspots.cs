using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;

namespace Halvik;

/// <summary>Where fish gather in one outing: the active hotspot, which is drawn by lot, and the secret one of the day.</summary>
public sealed class LakeHotspots(Game game, SaveGame saveGame, LocationContent place)
{
    const int Tries = 10;
    const string KeepHotspotAdPoint = "keepSecretHotspot";
    const float SmallestSecretHotspot = .5f,
        LargestSecretHotspot = 1.25f;

    readonly LakeCastArea water = place.LakeCastArea;
    readonly Random chance = new(GlobalRandom.NewSeed("hotspots"));

    public SceneObject? ActiveHotspotMarker { get; private set; }
    public SceneObject? ActiveSecretHotspotMarker { get; private set; }

    /// <summary>Draws the slice of the water that has the active hotspot. After some slices without one, the last gets it.</summary>
    public void PlaceActiveHotspot()
    {
        for (var attempt = 1; !water.SetActiveHotspot(chance.Next(water.CastAreas.Length), force: attempt == Tries); attempt++) { }
        var population = game.Location.GetPopulation();
        VeveduZoz
            .Instance.Fish.Get(population[chance.Next(population.Count)].FishID)
            ?.LoadPrefab(fish =>
            {
                var marker = ActiveHotspotMarker = new SceneObject("HotspotMarker");
                if (fish != null)
                    marker.Add(HotspotMarkers.JumpingFish(fish));
                if (game.Player.HasFishFinder)
                    marker.Add(HotspotMarkers.Glow.Clone());
                marker.Transform.Position = water.GetAreaCenter(water.ActiveHotspot);
                place.AboveWater.Add(marker);
            });
    }

    /// <summary>Makes that slice of the water the one with the active hotspot.</summary>
    public void SwitchToHotspot(int slice)
    {
        water.SetActiveHotspot(slice, force: true);
        ActiveHotspotMarker?.Transform.Position = water.GetAreaCenter(slice);
    }

    /// <summary>Places the secret hotspot of the outing's day, and marks it for a player who has found it before.</summary>
    public void SetupSecretHotspot()
    {
        SetSecretHotspot(saveGame.Lakes.GetDateForSecretHotspot(game));
        ShowSecretHotspotMarker();
    }

    /// <summary>Places the secret hotspot of a day, which is the same for all players.</summary>
    public void SetSecretHotspot(DateTime day)
    {
        var state = GlobalRandom.State;
        GlobalRandom.Seed(unchecked((int)(day.Date.Ticks / TimeSpan.TicksPerSecond) + game.Location.SortOrder));
        var (angle, distance) = (GlobalRandom.Value, GlobalRandom.Value);
        water.SetSecretHotspot(angle, distance, Maths.Lerp(SmallestSecretHotspot, LargestSecretHotspot, GlobalRandom.Value));
        GlobalRandom.State = state;
    }

    /// <summary>Marks the secret hotspot once the player has found it.</summary>
    public void ShowSecretHotspotMarker()
    {
        if (ActiveSecretHotspotMarker != null || !saveGame.Lakes.HasDiscoveredSecretHotspot(game))
            return;
        ActiveSecretHotspotMarker = place.AboveWater.Add(HotspotMarkers.SecretGlow.Clone());
        ActiveSecretHotspotMarker.Transform.Position = water.SecretHotspot;
    }

    /// <summary>
    /// Offers to keep a secret hotspot that was found on another day, for a video. Asks until the video has been watched or the
    /// player gives up.
    /// </summary>
    public void ResolveSecretHotspot(Action onFinish, IncentivizedAdResult? previousAttempt = null)
    {
        var messages = MessageQueueManager.Instance.GameMessages;
        if (!saveGame.Lakes.SecretHotspotNeedsResolution(game))
            onFinish();
        else if (previousAttempt == IncentivizedAdResult.ContentUnavailable)
            messages.QueueMessage(IncentivizedVideoLoader.ExplainUnavailable(), Answer);
        else
            messages.QueueMessage(new PrefabDialogMessage(KeepHotspotDialog.Template), Answer);

        void Answer(MessageQueue.MessageResult answer)
        {
            if (answer.Result == DialogResult.Yes)
                new AppIncentivizedVideoLoader(KeepHotspotAdPoint, VideoEnded, saveGame).LoadVideo();
            else
                Resolve(keeps: false);
        }

        void VideoEnded(IncentivizedAdResult result)
        {
            if (!place.Exists())
                return;
            if (result == IncentivizedAdResult.Completed)
                Resolve(keeps: true);
            else
                ResolveSecretHotspot(onFinish, result);
        }

        void Resolve(bool keeps)
        {
            saveGame.Lakes.ResolveSecretHotspot(game, keeps);
            SetupSecretHotspot();
            onFinish();
        }
    }
}
