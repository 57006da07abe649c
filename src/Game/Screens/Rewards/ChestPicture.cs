/*
 * Draws the reward chest from stacked pictures and a particle effect. OnStart waits, squashes the
 * chest and then calls Open, which swaps the lids. IsFilled may be set before or after that, as
 * both paths go through ShowContents, which keeps treasure and glitter in step with the lid.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>The picture of the chest. Its lid flies open when it appears, and it glitters while something waits in it.</summary>
public sealed class ChestPicture : Widget
{
    readonly Picture closedLid = Part("chest/lid"),
        openLid = Part("chest/lid-open"),
        treasure = Part("chest/treasure");
    readonly Particles glitter = new("shapes/spark")
    {
        At = Place.On(.5f, .55f),
        Colours = [Palette.Amount, Palette.Cream],
        Direction = (60, 120),
        Speed = (50, 200),
        PictureSize = (18, 38),
        Growth = .3f,
        UnscaledTime = true,
    };

    public ChestPicture(float size)
    {
        Size = new(size);
        glitter.Size = new(size * .55f, 20);
        openLid.Shown = treasure.Shown = false;
        Children.Add([openLid, treasure, Part("chest/box"), closedLid, glitter]);
    }

    public bool IsFilled
    {
        get;
        set
        {
            field = value;
            ShowContents();
        }
    }

    static Picture Part(string art) => new(art) { At = Place.Fill() };

    protected override void OnStart()
    {
        this.GetActionRunner().UnscaledTime = true;
        this.AddAction(.25f + Transform.ScaleTo(.12f, new Vector3(1.08f, .88f, 1)) + Open);
    }

    void Open()
    {
        (closedLid.Shown, openLid.Shown) = (false, true);
        ShowContents();
        if (IsFilled)
            glitter.Emit(14);
        // Ends at scale 1, and so also undoes the squash of 1.08 by .88 that OnStart left.
        Hop();
    }

    public void Hop() => this.AddAction(Tween.Scale(Transform, .28f, [1, 1.22f, 1]));

    void ShowContents()
    {
        // The open lid doubles as the record that the chest has opened, so one filled earlier
        // reveals nothing until Open runs.
        treasure.Shown = IsFilled && openLid.Shown;
        glitter.Rate = treasure.Shown ? 5 : 0;
    }
}
