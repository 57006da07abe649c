using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Short banners at the hook and at the net.</summary>
public sealed class MessagingTutorials : TutorialsController.AbstractTutorialsDisplayer
{
    /// <summary>Places in the picture, as shares of it from the left and from the bottom.</summary>
    const float BesideFish = .2f;
    static readonly (float Across, float Up) InSky = (.725f, .90f);

    readonly SceneObject hooked = LessonPieces.Banner("Hooked!", Face.Green, BesideFish),
        niceCatch = LessonPieces.Banner("Nice catch!", Face.Gold, InSky.Across, InSky.Up);
    bool showedHookedMessage;

    public static void AddTo(SceneObject host)
    {
        var banners = new MessagingTutorials();
        host.Add(banners, banners.hooked, banners.niceCatch);
    }

    public override void SwitchedToPhase(GenericPhase phase)
    {
        switch (phase)
        {
            case JiggingPhase:
                showedHookedMessage = false;
                break;
            case FightingPhase when !showedHookedMessage:
                showedHookedMessage = true;
                Controller.Display(hooked, duration: .5f);
                break;
            case NetPhase:
                Controller.Display(niceCatch, duration: 1);
                break;
        }
    }
}
