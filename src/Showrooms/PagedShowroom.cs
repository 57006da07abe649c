using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// A room that shows models a page at a time: arrow keys and buttons turn the page, and it turns by itself until somebody does.
/// </summary>
public abstract class PagedShowroom(string title, int columns, int rows) : Component
{
    const float PageTime = 9;

    readonly Text[] labels = new Text[columns * rows];
    readonly SceneObject?[] shown = new SceneObject?[columns * rows];
    Text pageNumber = null!;
    float time;
    int page = -1;
    bool isTour = true;

    protected int PerPage => columns * rows;
    protected abstract int Count { get; }

    /// <summary>Metres between the middles of two cells.</summary>
    protected abstract Vector2 Spacing { get; }
    protected virtual Colour LabelColour => Palette.Cream;

    /// <summary>The camera that sees all cells; the interface lies over it.</summary>
    public Canvas BuildInterface()
    {
        var canvas = new Canvas(title)
        {
            Children =
            {
                new TopBar(title),
                new RoundButton(Icons.Back, Face.Blue, () => Turn(-1), radius: 34) { Name = "Previous", At = Place.On(.84f, .93f) },
                new RoundButton(Icons.Play, Face.Blue, () => Turn(1), radius: 34) { Name = "Next", At = Place.On(.96f, .93f) },
                (
                    pageNumber = new Text("", 30)
                    {
                        At = Place.On(.90f, .93f),
                        Colour = LabelColour,
                        OutlineColour = Palette.Night,
                        OutlineWidth = 8,
                        Wrap = false,
                    }
                ),
            },
        };
        for (var i = 0; i < labels.Length; i++)
            canvas.Add(
                labels[i] = new Text("", 34)
                {
                    At = Place.On((i % columns + .5f) / columns, 1 - (i / columns + .93f) / rows * .92f - .05f),
                    Colour = LabelColour,
                    OutlineColour = Palette.Night,
                    OutlineWidth = 8,
                    Wrap = false,
                }
            );
        return canvas;
    }

    /// <summary>The name and the model of an item, or null while it is still being built.</summary>
    protected abstract (string Name, SceneObject? Model) Make(int item);

    protected Vector3 CellCenter(int cell) =>
        new((cell % columns - (columns - 1) / 2f) * Spacing.X, ((rows - 1) / 2f - cell / columns) * Spacing.Y, 0);

    void Turn(int step)
    {
        isTour = false;
        Open(page + step);
    }

    void Open(int next)
    {
        var pages = (Count + PerPage - 1) / PerPage;
        page = (next + pages) % pages;
        time = 0;
        for (var i = 0; i < shown.Length; i++)
        {
            shown[i]?.Destroy();
            shown[i] = null;
            labels[i].Value = "";
        }
        pageNumber.Value = $"{page + 1} / {pages}";
    }

    protected override void OnStart() => Open(0);

    protected override void OnUpdate()
    {
        if (Keys.WentDown(Key.Left) || Keys.WentDown(Key.Right))
            Turn(Keys.WentDown(Key.Right) ? 1 : -1);
        time += Clock.DeltaTime;
        if (isTour && time > PageTime)
            Open(page + 1);
        for (var i = 0; i < shown.Length; i++)
        {
            var item = page * PerPage + i;
            if (shown[i] != null || item >= Count || Make(item) is not (var name, { } model))
                continue;
            shown[i] = model;
            labels[i].Value = name;
            model.Transform.LocalPosition += CellCenter(i);
            Object.Add(model);
            // One model a frame, because each uploads pictures to the GPU.
            break;
        }
    }
}
