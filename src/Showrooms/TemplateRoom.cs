using System.Numerics;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using Picture = Vantor.Engine.Interface.Picture;

/// One template of the game alone, as `./play --open WaitDialog` shows it. A dialog comes back whenever it is answered.
public static class TemplateRoom
{
    /// What templates that wait for data are filled in with here.
    static readonly Dictionary<string, Action<SceneObject>> Samples = new()
    {
        ["WaitDialog"] = made => (made.Require<WaitDialog>().TitleText, made.Require<WaitDialog>().Message) = ("Early Bird Cup", "Registering entry with tournament officials..."),
        ["ConfirmDialog"] = made => (made.Require<ConfirmDialog>().CriticalMessage, made.Require<ConfirmDialog>().Message) = ("Your unsaved progress will be lost.", "Are you sure you want to switch accounts?"),
        ["SignBackInDialog"] = made => (made.Require<SignInErrorDialog>().ProfileName, made.Require<SignInErrorDialog>().LastSynced, made.Require<SignInErrorDialog>().DontLoginOptionTitle) = ("Runa Halvik", new DateTime(2026, 12, 24, 18, 30, 0), "Continue without saving"),
        ["CurrencyInfo"] = made => made.Require<CurrencyInfoDialog>().Show(3250, 5000, 6000, 42),
        ["LureWonDialog"] = made => made.Require<LureWonDialog>().Initialize(new Lure(new ObjectDictionary { ["id"] = "sample", ["name"] = "Slate Fin", ["icon"] = "lure_SlateFin", ["gameResources"] = "LureSlateFin" }, 0)),
        [CompletedChallengeDialog.Template] = made => made.Require<CompletedChallengeDialog>().Initialize("Challenge Complete!", "A bucket of bass", new AwardData().AddBasicCurrency(45).AddPrestor(20)),
        ["StoreOfferDialog"] = made => made.Require<Dialog>().Buttons[0].Label = "$4.99",
    };

    /// Makes the template a scene of the same name. False when there is none.
    public static bool Register(string template)
    {
        if (PrefabLoader.GetPrefabs().Contains(template + ".prefab"))
            Scenes.Register(template, scene => Build(scene, template));
        else if (GameTemplates.Exists(template))
            Scenes.Register(template, scene => BuildModel(scene, GameTemplates.Get(template)!.Clone()));
        else
            return false;
        return true;
    }

    /// Turns on its own before the camera; what is no model shows its picture.
    static void BuildModel(Scene scene, SceneObject thing)
    {
        if (thing.GetAllBelow<Renderer>().MaxBy(static part => part.Bounds.Radius) is not { } largest)
        {
            scene.Add(new Canvas("Stage") { new Backdrop(), new Picture(thing.Get<ItemResources>()?.Icon, 700) { At = Place.Centre() } });
            return;
        }
        WorldLayer.Open();
        var (centre, radius) = largest.Bounds;
        scene.Add(new SceneObject("Camera", new Camera { FieldOfView = 30, BackgroundColour = new Vector4(.93f, .88f, .78f, 1) }) { Transform = { Position = new Vector3(0, 0, -4.2f * radius) } });
        thing.Transform.LocalPosition = -centre;
        scene.Add(new SceneObject("Turntable", new Turntable()) { thing });
    }

    static void Build(Scene scene, string template)
    {
        var stage = scene.Add(new Canvas("Stage") { new Backdrop() });
        if (PrefabLoader.LoadObject<SceneObject>(template) is { } made && made.Get<AbstractDialog>() == null)
        {
            stage.Add(made);
            FillIn(template, made);
            return;
        }
        ShowAgain(template);
    }

    static void ShowAgain(string template) => QueueDialog(template, _ => ThreadingUtil.Instance.RunLater(() => ShowAgain(template), 1));

    public static void QueueDialog(string template, MessageQueue.MessageCallback answered) =>
        MessageQueueManager.Instance.GameMessages.QueueMessage(new PrefabDialogMessage(template, made => FillIn(template, made)), answered);

    static void FillIn(string template, SceneObject made) => Samples.GetValueOrDefault(template)?.Invoke(made);
}
