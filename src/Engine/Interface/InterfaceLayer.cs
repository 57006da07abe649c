using System.Numerics;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>Draws all canvases over the world.</summary>
public sealed class InterfaceLayer : IFrameLayer
{
    const float Invisible = .002f;

    /// <summary>The opacity of a control that has refused a press until it takes one.</summary>
    const float Waiting = .55f;
    static InterfaceLayer? instance;

    readonly Painter painter = new();
    readonly PaintDevice device = new();
    bool isGathered;

    static InterfaceLayer() => FreshStart.Add(static () => instance = null);

    public int Order => FrameLayers.Interface;

    /// <summary>Draw calls and quads of the last frame.</summary>
    public static int Batches => instance?.device.Batches ?? 0;
    public static int Quads => instance?.painter.Count ?? 0;

    /// <summary>The first canvas brings the interface to life.</summary>
    internal static void Install()
    {
        if (instance != null)
            return;
        instance = new InterfaceLayer();
        FrameLayers.Add(instance);
        PointerRouter.Install();
        ScreenFinder.Install();
    }

    /// <summary>Gathers the shapes before the world is drawn, which is then spared what they cover.</summary>
    public void Prepare()
    {
        WorldLayer.Covered = null;
        isGathered = false;
        Gather();
        while (LateSprite.MakeWanted())
            Gather();
        for (var again = false; Atlas.MakeRoomIfFull(again); again = true)
            Gather();
        isGathered = true;
        WorldLayer.Covered = device.FindCovered(painter);
    }

    public void Draw()
    {
        if (isGathered)
            device.Send(painter);
    }

    /// <summary>
    /// Draws the interface of this frame once more, from the pictures that are kept of it or without them. Both must look the same.
    /// </summary>
    public static void DrawAgain(bool fromPictures)
    {
        if (instance is { isGathered: true } layer)
            layer.device.Send(layer.painter, fromPictures);
    }

    public void DryRun()
    {
        Gather();
        LateSprite.ForgetWanted();
        Atlas.MakeRoomIfFull(again: false);
    }

    /// <summary>Lays out and paints all canvases into a list of quads, without the GPU.</summary>
    public void Gather()
    {
        Canvas.FinishAll();
        painter.Begin();
        for (var i = 0; i < Canvas.All.Count; i++)
        {
            var canvas = Canvas.All[i];
            painter.Opacity = canvas.Surroundings.Opacity;
            Draw(canvas.Object, canvas.Box, canvas.ToScreen);
        }
    }

    void Draw(SceneObject thing, Box box, in Matrix3x2 place)
    {
        var (opacity, clip) = (painter.Opacity, painter.Clip);
        painter.Place = place;
        painter.RasterScale = box.SettleScale(painter.Scale);
        var area = box.AreaNow;
        var components = thing.ComponentsInOrder;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Group { IsRunning: true } group)
                painter.Opacity *= group.Opacity;
            else if (components[i] is Control control && PointerRouter.IsWaiting(control))
                painter.Opacity *= Waiting;
        var inside = place;
        for (var i = 0; i < components.Count && painter.Opacity > Invisible; i++)
            switch (components[i])
            {
                case { IsRunning: false }:
                    break;
                case Graphic graphic:
                    var around = painter.Opacity;
                    painter.Opacity *= graphic.Opacity;
                    if (painter.Opacity > Invisible)
                        graphic.RunPaint(painter, area);
                    painter.Opacity = around;
                    if (graphic is Control control)
                        inside.Translation += Vector2.TransformNormal(control.ShiftOfChildren, place);
                    break;
                case Mask mask:
                    painter.ClipTo(mask.Cut(area));
                    break;
            }
        var children = thing.Children;
        for (var i = 0; i < children.Count && painter.Opacity > Invisible; i++)
            if (children[i] is { Active: true, BoxOrNull: { IsLifted: false } child } next)
                Draw(next, child, next.Transform.InPlane * inside);
        painter.Opacity = opacity;
        painter.Clip = clip;
    }
}
