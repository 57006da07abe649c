using Vantor.Orvane;
using Vantor.Ui;

namespace Halvik;

public static class PoorHouseVideo
{
    const string AdPointName = "poorhouse";

    /// <summary>Plays a video, or shows a poster where that fails. Either way the work gets finished.</summary>
    public static void PutThePoorToWork(Action workFinished)
    {
        PoorHouse.IncrementHandoutCount();
        new AppIncentivizedVideoLoader(
            AdPointName,
            (IncentivizedAdResult result) =>
            {
                if (result == IncentivizedAdResult.Completed)
                    workFinished();
                else
                    MessageQueueManager.Instance.SystemMessages.QueueMessage(
                        new PrefabDialogMessage(StaticAdDialog.Template),
                        _ => workFinished()
                    );
            }
        ).LoadVideo();
    }
}
