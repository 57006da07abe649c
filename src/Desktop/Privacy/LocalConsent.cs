using Vantor;
using Vantor.Consent;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>Stands in for the consent service: where the player lives is an option, and the form is a dialog of the game.</summary>
public static class LocalConsent
{
    const string Template = "ConsentForm";

    public enum Region
    {
        Elsewhere,
        Eea,
    }

    public static readonly Option<Region> Where = Option.Choice<Region>("--region", "in the eea the player is asked for consent");

    public static readonly StandIn StandIn = new(
        static options =>
        {
            ScreenTemplates.Add(Template, BuildForm);
            ConsentManager.Instance.Factory = new ConsentNativeFactory { MakeQuestion = static () => new PrefabDialogMessage(Template) };
            if (options.Get(Where) == Region.Eea)
                GameplayConfigurationConstantsManager.Initialized += static constants => constants.TestGDPR = true;
        },
        Where
    );

    /// <summary>Builds the form. Neither button is the orange main one, so that the player is not steered.</summary>
    static SceneObject BuildForm()
    {
        var dialog = new Dialog();
        var page = new PrivacyPage(30) { Colour = Palette.PaperCell.WithAlpha(.75f) };
        return dialog.OnCard(
            Template,
            ConsentNativeFactory.Title,
            ConsentNativeFactory.Question,
            width: 1180,
            picture: page,
            buttons: [new Button("Yes", Face.Blue, pressed: dialog.Yes), new Button("No", Face.Blue, pressed: dialog.No)]
        );
    }
}
