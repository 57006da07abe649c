using Vantor.Engine;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The phase in which the player chooses the gear for the next cast. Players without a lure or a line, and without money for them, are
/// given some.
/// </summary>
public sealed class ChooseEquipmentPhase : GenericPhase
{
    const int FreeLures = 1,
        FreeLines = 5;

    public override bool Countdown => false;

    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    (bool Line, bool Lure) Needs => (PoorHouse.HasNoAccessToLines(Lake.SaveGame, Lake.Game), PoorHouse.HasNoAccessToLures(Lake.SaveGame));

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.EnableHUD();
        ChastiseThePoor();
        Findicator.Hide();
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.CurrentFish = null;
        Lake.Status.Object.Active = false;
        Lake.Loadout.Shown = true;
        // After a lost lure the camera comes here straight from under the water.
        Lake.WaterTransition.Enabled = true;
        Lake.Input.Get<CastLinePhase>()!.DepopulateLake();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Lake.DisableHUD();
        Lake.Loadout.Shown = false;
        Lake.WaterTransition.OrNull()?.Enabled = false;
        Lake.Status.Object.Active = true;
    }

    /// <summary>Leaves the lake; called for the Escape key.</summary>
    public override void Reset() => Lake.Loadout.PressedBack();

    /// <summary>Goes on to the cast when the gear is complete. The cast phase receives the same message.</summary>
    public void SelectedEquipment()
    {
        if (!Lake.Game.CanFail || !Enabled)
            return;
        if (Lake.ValidateEquipment(showMessage: false))
            SwitchToPhase<CastLinePhase>();
        else if (!ChastiseThePoor())
            Lake.ValidateEquipment(showMessage: true);
    }

    /// <summary>Gives or offers free gear. False when the player needs none.</summary>
    bool ChastiseThePoor()
    {
        var (found, title, offered) = Needs switch
        {
            (true, true) => ("a free lure on the ground with some line attached", "Free Gear!", "a free lure and some fishing line"),
            (true, false) => ("some fishing line", "Free Line!", "some free fishing line"),
            (false, true) => ("a free lure on the ground", "Free Lure!", "a free lure"),
            _ => (null, null, null),
        };
        if (title == null)
            return false;
        if (PoorHouse.GivingHandouts())
            Messages.QueueAlert($"Sweet! You found {found}!", title, Take);
        else
            Messages.QueueMessage(
                $"The local Tackle Shop noticed your empty tacklebox and wallet. The manager has offered you {offered} if you watch a short video ad.",
                "Handouts!",
                Decide,
                "OK",
                "Nope"
            );
        return true;

        void Take(MessageQueue.MessageResult answer)
        {
            PoorHouse.IncrementHandoutCount();
            AwardFreeEquipmentToThePoor();
        }

        void Decide(MessageQueue.MessageResult answer)
        {
            if (answer.Result == DialogResult.Yes)
                PoorHouseVideo.PutThePoorToWork(AwardFreeEquipmentToThePoor);
        }
    }

    void AwardFreeEquipmentToThePoor()
    {
        if (!this.Exists())
            return;
        var (needs, box) = (Needs, new TackleBox(Lake.Game, Lake.SaveGame));
        if (needs.Lure)
            box.Receive(HalvikInventoryItems.DefaultLureID, FreeLures);
        if (needs.Line)
            box.Receive(PoorHouse.FreeLineID(Lake.Game), FreeLines);
        Lake.Loadout.Refresh();
    }
}
