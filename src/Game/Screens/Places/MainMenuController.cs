/*
 * Builds the title screen and starts the chores that belong to its opening. Build puts the
 * controller into a scene, OnCreate adds the canvas and then the overlay, and OnStart asks for
 * consent where it is due and checks the remote messages. The shop button looks up the active
 * overlay only when pressed, so the canvas can be made before the overlay is. Quitting, by button
 * or by escape, goes through a queued question first.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

/// The way to the water, and home.
public sealed class MainMenuController : SceneController
{
    public const string SceneName = "MainMenu";
    public const string LoadedNotification = "MainMenuSceneLoaded";

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.MainMenu;
    protected override string SceneOfGuideMessages => SceneName;

    public static SceneRequest Request() => new(SceneName, LoadedNotification);

    public static void Build(Scene scene) => scene.Add(new SceneObject("Controller", new MainMenuController()));

    protected override void OnCreate()
    {
        base.OnCreate();
        Object.Scene!.Add(
            new Canvas(SceneName)
            {
                Children =
                {
                    new Panorama(TitleArt.Lake),
                    TitleArt.MakeWordMark(),
                    new Button("Play", Face.Orange, Icons.Play, Play)
                    {
                        At = Place.Bottom(150),
                        Size = new(460, 150),
                        LabelSize = 84,
                    },
                    new RoundButton(Icons.Exit, Face.Blue, EscapePressed, "Quit") { Name = "Quit", At = Place.BottomRight(110, 150) },
                    new RoundButton(Icons.Shop, Face.Blue, () => Overlay.ActiveOverlay?.PressedShop(), "Shop")
                    {
                        Name = "Shop",
                        At = Place.BottomLeft(110, 150),
                    },
                },
            }
        );
        Object.Scene.Add(new SceneObject("Overlay", new Overlay { Owner = this }));
    }

    protected override void OnStart()
    {
        // Consent is requested only while the manager says that it must be, so a visit without
        // that need goes straight on to the messages.
        if (ConsentManager.Instance.MustRequestConsent())
            ConsentManager.Instance.RequestConsent(null, applyResult: true);
        CheckRemoteConfigMessages();
    }

    void Play() => GotoScene(GlobeMapController.Request());

    public override void EscapePressed() =>
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            "The fish will wait for you.",
            "Row home?",
            static answer =>
            {
                // Any answer but Yes leaves the player in the menu.
                if (answer.Result == DialogResult.Yes)
                    App.Quit();
            },
            "Quit",
            "Stay"
        );
}
