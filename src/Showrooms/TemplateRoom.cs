using System.Numerics;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>One template of the game alone, as `./play --open WaitDialog` shows it. A dialog comes back whenever it is answered.</summary>
public static class TemplateRoom
{
    /// <summary>Makes the template a scene of the same name. False when there is none.</summary>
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

    /// <summary>Shows the template turning before the camera, or its picture when it is no model.</summary>
    static void BuildModel(Scene scene, SceneObject thing)
    {
        if (thing.GetAllBelow<Renderer>().MaxBy(static part => part.Bounds.Radius) is not { } largest)
        {
            scene.Add(
                new Canvas("Stage")
                {
                    new Backdrop(),
                    new Picture(thing.Get<ItemResources>()?.Icon, 700) { At = Place.Center() },
                }
            );
            return;
        }
        WorldLayer.Open();
        var (center, radius) = largest.Bounds;
        scene.Add(
            new SceneObject("Camera", new Camera { FieldOfView = 30, BackgroundColour = new Vector4(.93f, .88f, .78f, 1) })
            {
                Transform = { Position = new Vector3(0, 0, -4.2f * radius) },
            }
        );
        thing.Transform.LocalPosition = -center;
        scene.Add(new SceneObject("Turntable", new Turntable()) { thing });
    }

    static void Build(Scene scene, string template)
    {
        var stage = scene.Add(new Canvas("Stage") { new Backdrop() });
        if (PrefabLoader.LoadObject<SceneObject>(template) is { } made && made.Get<AbstractDialog>() is null or StaticDialog)
        {
            // A static dialog opens without a queue, so that its own messages can come over it.
            (made.Get<StaticDialog>() != null ? MessageQueueManager.Instance.DialogRoot! : stage).Add(made);
            ScreenTemplates.FillWithSample(template, made);
            return;
        }
        ShowAgain(stage, template);
    }

    static void ShowAgain(SceneObject stage, string template)
    {
        if (stage.Exists())
            QueueDialog(template, _ => ThreadingUtil.Instance.RunLater(() => ShowAgain(stage, template), 1));
    }

    public static void QueueDialog(string template, MessageQueue.MessageCallback answered) =>
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            new PrefabDialogMessage(template, made => ScreenTemplates.FillWithSample(template, made)),
            answered
        );
}
