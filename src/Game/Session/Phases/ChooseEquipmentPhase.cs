/*
 * Lets the player pick gear before a cast. Enabling makes a new TackleBox from the game and the
 * save, queues a message for gear it hands out, and opens the loadout card on it; disabling hides
 * the card and shows the status again. OpenBox can show the same box once more, and
 * SelectedEquipment moves on to CastLinePhase.
 */
using Vantor.Ui;

/// The gear for the next cast is chosen.
public sealed class ChooseEquipmentPhase : GenericPhase
{
    TackleBox box = null!;

    public override bool Countdown => false;

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.EnableHUD();
        box = new TackleBox(Lake.Game, Lake.SaveGame);
        if (box.TakeFirstSaltwaterGear())
            Alert("The sea needs stronger tackle. Here is a rod, a reel and some line to begin with!", "Saltwater Gear!");
        if (box.Refill() is { } handout)
            Alert(handout.Message, handout.Title);
        (Lake.Game as SoloGame)?.ChallengeSeen = true;
        Findicator.Hide();
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.Object.Active = false;
        OpenBox();

        static void Alert(string message, string title) => MessageQueueManager.Instance.GameMessages.QueueAlert(message, title);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Lake.DisableHUD();
        Lake.Loadout.Shown = false;
        Lake.Status.Object.Active = true;
    }

    public void OpenBox() => Lake.Loadout.Open(box);

    /// Escape leaves the lake.
    public override void Reset() => Lake.Leave();

    public void SelectedEquipment()
    {
        // CastLinePhase is told before the switch, because the switch enables it.
        Get<CastLinePhase>()!.SelectedEquipment();
        SwitchToPhase<CastLinePhase>();
    }
}
