/*
 * Counts the seconds without a fish while a lure is being jigged, and then has the guide give one
 * piece of advice. OnUpdate keeps the count and, once nothing else claims the player's attention,
 * speaks the line that Advise builds from the fish of the location and the lures the player owns.
 * A change of phase starts the count afresh and takes away a line that still stands.
 */
using Vantor.Engine;
using Vantor.Ui;

/// <summary>The guide says what may help when no fish has cared for the lure for a while. Her line takes no press.</summary>
public sealed class QuietWaterHint : TutorialsController.AbstractTutorialsDisplayer
{
    const float Patience = 30,
        TimeToRead = 9;

    /// <summary>The appeal of a lure from which on fish take it readily.</summary>
    const float Tempting = .8f;
    /// <summary>
    /// Caps what one fish adds to a lure's appeal, so that one eager kind can't outweigh several:
    /// an attraction of 4 counts as 1.5, and two fish at 1 each make 2 and win.
    /// </summary>
    const float MostAppeal = 1.5f;

    float quiet,
        readingTime;

    public static void AddTo(SceneObject host) => host.Add(new QuietWaterHint());

    public override void SwitchedToPhase(GenericPhase phase)
    {
        quiet = 0;
        FallSilent();
    }

    void FallSilent()
    {
        // Above zero only while this hint's own line stands, so another speaker's line isn't cut
        // off.
        if (readingTime > 0)
            ZAZDialog.MakeZAZSay(null);
        readingTime = 0;
    }

    protected override void OnUpdate()
    {
        if (CurrentPhase is not JiggingPhase { Enabled: true, Lure: { } lure })
            return;
        if (readingTime > 0 && (readingTime -= Clock.DeltaTime) <= 0)
            ZAZDialog.MakeZAZSay(null);
        var isNoticed = Lake.Status.CurrentFish.OrNull() != null;
        // The count runs on while something else is showing, so overdue advice comes in the first
        // free frame.
        quiet = isNoticed ? 0 : quiet + Clock.DeltaTime;
        if (
            quiet < Patience
            || Controller.AnyShowing
            || MessageQueueManager.Instance.ActiveQueue != null
            || ZAZDialog.ActiveZAZDialog.OrNull() is { Dismissed: false }
        )
            return;
        (quiet, readingTime) = (0, TimeToRead);
        ZAZDialog.MakeZAZSay(Advise(lure.OriginalLure), dismiss: false);
    }

    string Advise(Lure lure)
    {
        var here = Lake.Game.Location.GetFishInLocation().Select(static id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>().ToArray();
        var takers = Array.FindAll(here, fish => lure.AttractionForFish(fish) >= Tempting);
        var better = VeveduZoz
            .Instance.Inventory.GetItems<Lure>()
            .Where(other => other != lure && Lake.SaveGame.Inventory.OwnAny(other.ID) && Appeal(other) > Appeal(lure))
            .MaxBy(Appeal);
        var advice = better != null ? $"Try your <color=#B3500F>{better.Name}</color>." : "<color=#B3500F>Another lure</color> may help.";
        return takers.Length switch
            {
                0 => "Nothing here thinks much of this lure.<br>",
                1 when here.Length > 1 => $"Only {takers[0].Name} take this one here.<br>",
                _ when better != null => "They have seen this one before.<br>",
                _ => "Quiet, isn't it? <color=#B3500F>Another spot</color> may help:<br>",
            } + (takers.Length > 1 && better == null ? "cast where the fish are jumping." : advice);

        float Appeal(Lure other) => here.Sum(fish => MathF.Min(MostAppeal, other.AttractionForFish(fish)));
    }
}
