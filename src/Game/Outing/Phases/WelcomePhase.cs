namespace Halvik;

/// <summary>The first phase of an outing, which tells where the player has arrived.</summary>
public sealed class WelcomePhase : InputPhase
{
    const float BannerTime = 3;
    const float TimeAfterBanner = .5f;

    bool finished;

    public override bool Countdown => false;

    protected override void OnStart()
    {
        if (!Lake.SaveGame.Tutorials.HasSeenTutorial(Tutorial.UseLure))
        {
            AfterWelcomeFinished();
            return;
        }
        Lake.Status.ShowWelcome();
        // A lesson waits until the player touches the water.
        if (Lake.Game is not TutorialGame)
            Invoke(FinishWelcome, BannerTime);
    }

    protected override void OnBeginInput() => FinishWelcome();

    void FinishWelcome()
    {
        if (finished)
            return;
        finished = true;
        CancelInvoke(FinishWelcome);
        Lake.Status.HideWelcome();
        Invoke(AfterWelcomeFinished, TimeAfterBanner);
    }

    void AfterWelcomeFinished() => Lake.Hotspots.ResolveSecretHotspot(() => Lake.ResetToFirstPhase(GameFishingEndReason.None));
}
