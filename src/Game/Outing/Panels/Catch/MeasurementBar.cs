using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// A tall ruler from the lightest to the heaviest fish of a species, a part for each size. It fills up to what the catch
/// weighs; a flag marks the player's record.
/// </summary>
public sealed class MeasurementBar : Graphic
{
    const int Levels = 4;
    const float CardDistance = 168;

    /// <summary>The width of the scale along the left side, which the names leave free for the mark.</summary>
    const float ScaleWidth = 34;

    /// <summary>The size of the names, the share of a low part's height that one may fill, and the height of a line of type.</summary>
    const float NameSize = 28,
        NameShare = .6f,
        Line = 1.43f;

    /// <summary>The cards stay above the bar's foot, where "New record!" stands.</summary>
    const float LowestCard = 64;

    /// <summary>How far the middle of the catch's card stays below the bar's top, above which the fish's name stands.</summary>
    const float BelowName = 40;

    static readonly Face[] Faces = [Face.Green, Face.Blue, Face.Orange, Face.Gold];

    readonly Text weight =
            new("", 62)
            {
                Wrap = false,
                ShrinkToFit = true,
                Width = 230,
            },
        length = new("", 38) { IsNote = true };
    readonly Text recordName = new("", 26, Font.Bold) { Colour = Palette.Amount },
        recordWeight = new("", 40);
    readonly Text[] names = new Text[Levels];
    readonly Card current;
    readonly Panel record;
    readonly float[] ends = new float[Levels];
    float filled;

    public MeasurementBar()
    {
        Size = new(176, 590);
        for (var i = 0; i < Levels; i++)
            Children.Add(
                names[i] = new Text(((FishSize.Level)i).ToString(), NameSize)
                {
                    At = Place.Bottom(),
                    ShadowColour = Palette.Night.WithAlpha(.7f),
                    Colour = Palette.Cream,
                }
            );
        Children.Add(
            current = new Card(-4)
            {
                At = Place.On(0, 0),
                Width = 270,
                Padding = (12, 12),
                Radius = 26,
                Grain = false,
                Children = { weight, length },
            }
        );
        Children.Add(
            record = new Panel(0)
            {
                At = Place.On(1, 0),
                Width = 250,
                Padding = (10, 8),
                Radius = 22,
                Children = { recordName, recordWeight },
            }
        );
    }

    /// <summary>The weight of the catch in pounds, and its length in inches.</summary>
    public float Weight { get; private set; }
    public float Length { get; private set; }
    public float RecordWeight { get; private set; }

    /// <summary>The height on the bar, from 0 to 1, that a weight has.</summary>
    public float WeightPercent { get; private set; }
    public float RecordPercent { get; private set; }

    /// <summary>Whether the flag of the player's record is shown; it goes when the record is beaten.</summary>
    public bool ShowsRecord => record.Shown;

    public string RecordName
    {
        set => recordName.Value = value;
    }

    public void Initialize(FishEntry currentCatch, FishEntry? recordCatch)
    {
        var species = currentCatch.ReferenceFish!;
        var total = 0f;
        for (var level = 0; level < Levels; level++)
            ends[level] = total += MathF.Max(
                1e-3f,
                species.Weight[new FishSize((FishSize.Level)level, 1)] - species.Weight[new FishSize((FishSize.Level)level, 0)]
            );
        for (var level = 0; level < Levels; level++)
        {
            ends[level] /= total;
            names[level].FontSize = MathF.Min(NameSize, NameShare * Size.Y * (ends[level] - StartOf(level)));
        }
        (Weight, Length, RecordWeight) = (
            species.Weight[currentCatch],
            species.Length[currentCatch],
            recordCatch == null ? 0 : species.Weight[recordCatch]
        );
        (WeightPercent, RecordPercent) = (PlaceOf(currentCatch.Size), recordCatch == null ? 0 : PlaceOf(recordCatch.Size));
        recordWeight.Value = WeightText(RecordWeight);
        record.Shown = RecordWeight > 0 && Weight <= RecordWeight;
        Fill(0);
    }

    float StartOf(int level) => level == 0 ? 0 : ends[level - 1];

    float PlaceOf(FishSize size) => Maths.Lerp(StartOf((int)size.FishLevel), ends[(int)size.FishLevel], size.FishScale);

    static string WeightText(float pounds) => Units.GetWeightString(pounds, 2, 2, true);

    /// <summary>Shows the catch as far as a share of its weight.</summary>
    void Fill(float share)
    {
        filled = share * WeightPercent;
        weight.Value = WeightText(share * Weight);
        length.Value = Units.GetLengthString(share * Length, 1, 0, true);
    }

    public BezierAction CreateBarAnimation(float[] curve) => new RunnableBezierAction(1, points => Fill(points[0]), curve);

    public void MakeCurrentNewRecord()
    {
        recordWeight.Value = WeightText(Weight);
        SoundManager.PlaySound(SoundEffect.FishCaughtRecord);
    }

    protected override void OnLateUpdate()
    {
        var height = Size.Y;
        for (var level = 0; level < Levels; level++)
        {
            // At the foot of its part a name is seldom cut by the edge of what is filled.
            var middle = MathF.Min(height * (ends[level] - StartOf(level)) / 2, NameSize);
            names[level].Box.Position = new(ScaleWidth / 2, height * StartOf(level) + middle - Line / 2 * names[level].FontSize);
        }
        current.Box.Position = new(-CardDistance, Math.Clamp(height * filled, LowestCard, height - BelowName));
        // The card of the record stands beside that of the catch.
        record.Box.Position = new(CardDistance, MathF.Max(LowestCard, height * RecordPercent));
    }

    protected override void Paint(Painter painter, Area area)
    {
        painter.DropShadow(area, 26, large: true);
        painter.Fill(area.Shrunk(-10), 34, Face.Wood.Lip);
        painter.Fill(area.Shrunk(-7), 31, Face.Wood.Colours);
        for (var level = 0; level < Levels; level++)
        {
            var (from, to) = (StartOf(level), ends[level]);
            var part = new Area(area.Left, area.Bottom + area.Height * from + 2, area.Width, area.Height * (to - from) - 4);
            painter.Fill(part, 14, Palette.Inset);
            painter.Fill(part, 14, Faces[level].Colours.Faded(.22f));
            if (filled > from)
                painter.Fill(part with { Height = MathF.Min(part.Height, area.Height * (filled - from)) }, 14, Faces[level].Colours);
        }
        for (var i = 1; i < 40; i++)
            painter.Fill(
                new Area(area.Left, area.Bottom + area.Height * i / 40 - 1.5f, i % 5 == 0 ? ScaleWidth - 6 : 16, 3),
                1.5f,
                Palette.Cream.WithAlpha(.75f)
            );
        // Marks reach from the cards to the scale and to the right edge, so that none strikes out a name.
        if (ShowsRecord)
            Mark(area.Right - 8, 30, RecordPercent, Palette.Gold);
        Mark(area.Left - 22, ScaleWidth + 22, filled, Palette.Cream);

        void Mark(float left, float width, float at, Colour colour) =>
            painter.Fill(new Area(left, area.Bottom + area.Height * at - 4, width, 8), 4, colour);
    }
}
