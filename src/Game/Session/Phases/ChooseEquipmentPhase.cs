/// The gear for the next cast is chosen.
public sealed class ChooseEquipmentPhase : GenericPhase
{
    public override bool Countdown => false;

    protected override void OnEnable()
    {
        base.OnEnable();
        Get<CastLinePhase>()!.SelectedEquipment();
        (Lake.Game as SoloGame)?.ChallengeSeen = true;
        SwitchToPhase<CastLinePhase>();
    }
}
