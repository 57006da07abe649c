/*
 * Presents a fresh catch with a name banner, the measuring bar and, if earned, a record ribbon
 * with confetti. Show resets the page for a fish and slides it in; the owner runs the bar's
 * animation through Measurement and calls ShowNewRecord when the record is beaten. Leave slides
 * the page out and then hands over to the next one.
 */
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>The first page of a catch: its name, and the ruler that it is measured with.</summary>
public sealed class CatchStatistics : Column
{
    const float MoveTime = .3f,
        LeaveTime = .2f;

    readonly Group group = new();
    readonly Ribbon normalBanner = new("", Face.Gold, 64) { At = Place.TopLeft(110, 134) };
    readonly Pill legendaryTitle = new("", fill: Palette.Deep, height: 54);
    readonly Ribbon legendaryName = new("", Face.Orange, 64);
    readonly Column legendaryBanner = new(10) { At = Place.TopLeft(110, 134) };
    readonly Ribbon newRecord = new("New record!", Face.Gold, 56) { At = Place.BottomLeft(250, 22), Shown = false };
    readonly Particles confetti = new("shapes/strip", Icons.Star)
    {
        At = Place.BottomLeft(270, 90),
        Size = new(360, 40),
        Colours = [Palette.Gold, Palette.Orange, Palette.Teal, Palette.Cream],
        Direction = (50, 130),
        Speed = (500, 1100),
        Gravity = new(0, -1300),
        Lifetime = (1, 1.7f),
        Spin = (-300, 300),
        PictureSize = (18, 40),
    };

    public CatchStatistics()
        : base(0)
    {
        At = Place.Fill();
        Components.Add(group);
        legendaryBanner.Children.Add(legendaryTitle);
        legendaryBanner.Children.Add(legendaryName);
        Measurement.At = Place.BottomLeft(420, 120);
        // The confetti flies up behind the weight.
        Children.Add(confetti);
        Children.Add(Measurement);
        Children.Add(normalBanner);
        Children.Add(legendaryBanner);
        Children.Add(newRecord);
    }

    public MeasurementBar Measurement { get; } = new();

    public void Show(FishEntry fish, FishEntry? record, string name, bool isSaltwater)
    {
        Measurement.Initialize(fish, record);
        Measurement.RecordName = isSaltwater ? "Your Saltwater Record:" : "Your Lake Record:";
        (normalBanner.Text.Value, legendaryName.Text.Value) = (name, name);
        // Both banners get their texts for every fish, but the next step shows just the one that
        // fits.
        legendaryTitle.Text.Value = $"You caught the legendary {fish.ReferenceFish!.Name}";
        (normalBanner.Shown, legendaryBanner.Shown) = (!fish.IsLegendary, fish.IsLegendary);
        // Stays hidden until the bar has been animated, so the result is not given away early.
        newRecord.Shown = false;
        Shown = true;
        this.GetActionRunner().RemoveAllActions();
        this.AddEntrance(Tween.Opacity(group, MoveTime, [0, 1]) & Tween.Position(Box, MoveTime, [new(-400, 0), new(30, 0), default]));
    }

    /// <summary>
    /// Must follow Show, which turns one of the banners on again. It serves catches that may not be
    /// kept.
    /// </summary>
    public void HideBanners() => normalBanner.Shown = legendaryBanner.Shown = false;

    public void ShowNewRecord()
    {
        newRecord.Shown = true;
        // Pops from nothing to one and a half times its size, then settles at 1.
        newRecord.AddEntrance(Tween.Scale(newRecord.Transform, .35f, [0, 1.5f, 1]));
        confetti.Emit(60);
    }

    /// <summary>Makes room for the next page, which comes in `then`.</summary>
    public void Leave(Action then)
    {
        // Next runs after both tweens, and hides this page before calling `then`, so the two pages
        // do not overlap.
        this.AddAction((Tween.Opacity(group, LeaveTime, [1, 0]) & Tween.Position(Box, LeaveTime, [default, new(-400, 0)])) + Next);

        void Next()
        {
            Shown = false;
            then();
        }
    }
}
