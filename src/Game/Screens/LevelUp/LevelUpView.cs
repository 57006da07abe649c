/*
 * Builds the level-up screen and fills it with the data of one level, while the caller decides
 * when each part is seen. The constructor lays out the fixed parts. Show then writes the texts,
 * makes the Unlocked parts and keeps the silver amount, so it has to run before CountReward and
 * ShowAll, which both read that amount. Visibility has two layers: Shown hides a section that has
 * nothing to tell, and a RevealedPart stays at opacity 0 until Appear or AppearAtOnce. The player
 * leaves through the Continue button, which calls Continued.
 */
using System.Numerics;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>What the level-up screen is made of. Its parts are hidden until they are told to appear.</summary>
public sealed class LevelUpView : Column
{
    /// <summary>Something that a level opens, and whose picture stands for it.</summary>
    public sealed record Unlock(string Name, Item? Picture);

    const string NextLevelNumberFormat = "L E V E L   {0} :";
    const float CountTime = .5f;
    const float SideWidth = 1130;
    /// <summary>
    /// The highest counts that still get large cells. Up to 10 unlocks take two rows of 5 at width
    /// 198, and 11 switch to 7 columns of 138. Six next-level cells of 158 need 1008 with their
    /// gaps, while seven would need 1178 and overrun SideWidth.
    /// </summary>
    const int FewCells = 10,
        FewNextCells = 6;

    readonly LevelRing levelNumber = new(radius: 128);
    readonly Text levelTitle = new("", 60) { Wrap = false },
        levelRank = new("", 40) { Colour = Palette.Amount };
    readonly Text maxSilver = new("", 38),
        nextLevelNumber = new("", 34) { Colour = Palette.Amount };
    readonly Text levelUpReward = new("", 52),
        pearlReward = new("", 52) { Colour = Palette.PearlInk };
    readonly Row pearls;
    readonly Grid unlockedContainer = new(5, 16) { CentersLastRow = true },
        nextLevelUnlockedContainer = new(9, 12) { CentersLastRow = true };
    readonly Column news;
    readonly Button goOn;
    readonly Particles confetti = new("shapes/strip")
    {
        Colours = [Palette.Gold, Palette.Red, Palette.Green, Palette.Teal, Palette.Pearl],
        Direction = (20, 160),
        Speed = (500, 1300),
        Gravity = new(0, -900),
        Drag = 1.2f,
        Spin = (-300, 300),
        Lifetime = (1.6f, 3),
        PictureSize = (14, 32),
        UnscaledTime = true,
        At = Place.On(.5f, .5f),
    };

    /// <summary>
    /// The silver in the reward, set by Show, or 0 if there is none; the text starts at 0 and is
    /// counted up to this.
    /// </summary>
    int silver;

    public LevelUpView()
        : base(0)
    {
        (Name, At) = ("LevelUpView", Place.Fill());
        // Made here because a field initializer cannot read pearlReward, and kept in a field so
        // that Show can hide the row.
        pearls = new Row(12) { new Picture(Icons.Pearls, 56), pearlReward };
        Opening =
        [
            new RevealedPart(
                new Column(0)
                {
                    Padding = new Edges(0, 0, 0, 26),
                    Children =
                    {
                        levelNumber,
                        new Ribbon("Level up!", Face.Gold, 58) { At = Place.Bottom(-4) },
                    },
                }
            ),
            new RevealedPart(new Column(0) { levelTitle, levelRank }),
            new RevealedPart(
                new Row(14)
                {
                    new Picture(Icons.SilverJar, 62),
                    new Text("Room in your jar for", 34, Font.Body) { IsNote = true },
                    maxSilver,
                }
            ),
        ];
        RewardSection = new(
            new Card(4)
            {
                IsFlat = true,
                Padding = (44, 18),
                Children =
                {
                    new Note("Your reward", 28),
                    new Row(34)
                    {
                        new Row(12) { new Picture(Icons.Silver, 56), levelUpReward },
                        pearls,
                    },
                },
            }
        );
        UnlockedSection = new(new Card(18) { Padding = (28, 22), Children = { new Heading("New for you", 46), unlockedContainer } });
        NextSection = new(new Panel(12) { Padding = (28, 18), Children = { nextLevelNumber, nextLevelUnlockedContainer } });
        Children.Add([
            new Backdrop(),
            new Rays(),
            new Row(56)
            {
                At = Place.Fill(new Edges(60, 120, 60, 205)),
                Children =
                {
                    new Column(22) { Width = 600, Children = { Opening, RewardSection } },
                    (
                        news = new Column(24)
                        {
                            Width = SideWidth,
                            Align = Align.Stretch,
                            Children = { UnlockedSection, NextSection },
                        }
                    ),
                },
            },
            (
                goOn = new Button("Keep fishing", Face.Orange, Icons.Hook, () => Continued?.Invoke())
                {
                    Name = "Continue",
                    Size = new(460, 106),
                    LabelSize = 52,
                    At = Place.Bottom(40),
                    Shown = false,
                }
            ),
            confetti,
        ]);
    }

    /// <summary>The parts that appear by themselves, in this order.</summary>
    public IReadOnlyList<RevealedPart> Opening { get; }
    public RevealedPart UnlockedSection { get; }
    public RevealedPart NextSection { get; }
    public RevealedPart RewardSection { get; }
    /// <summary>
    /// Empty until Show has run, then one part for each unlock in the order given, so that a caller
    /// can reveal them one after the other.
    /// </summary>
    public IReadOnlyList<RevealedPart> Unlocked { get; private set; } = [];

    /// <summary>
    /// Read at the moment of the press, so it may be set after construction; while it is null a
    /// press calls nothing.
    /// </summary>
    public Action? Continued { get; set; }

    /// <summary>Fishing does not go on from a map.</summary>
    public bool LeadsToWater
    {
        set => goOn.Label = value ? "Keep fishing" : "Onward!";
    }

    /// <summary>
    /// Call it once for a view: the cells are added to the grids, so a second call would leave the
    /// earlier ones standing beside the new.
    /// </summary>
    public void Show(int level, int maxBalance, AwardData reward, IReadOnlyList<Unlock> unlocked, IReadOnlyList<Unlock> next)
    {
        (levelNumber.Level, levelNumber.Progress) = (level, 1);
        (levelTitle.Value, levelRank.Value) = (PrestorCalculator.TitleForLevel(level), PrestorCalculator.RankForLevel(level));
        maxSilver.Value = CurrencyType.Basic.ToString(maxBalance, shortStr: false);
        nextLevelNumber.Value = string.Format(NextLevelNumberFormat, level + 1);

        silver = reward.GetBasicCurrency()?.Amount ?? 0;
        levelUpReward.Value = CurrencyType.Basic.ToString(0, shortStr: false);
        pearlReward.Value = ((int)(reward.GetPremiumCurrency()?.Amount ?? 0)).ToString("N0");
        pearls.Shown = reward.GetPremiumCurrency() != null;
        RewardSection.Shown = reward.Count > 0;

        var isCrowded = unlocked.Count > FewCells;
        // Seven columns of 138 with gaps of 16 take 1062 and five of 198 take 1054, so either grid
        // fits into SideWidth.
        unlockedContainer.Columns = isCrowded ? 7 : 5;
        Unlocked = [.. unlocked.Select(one => new RevealedPart(Cell(one, isCrowded ? 138 : 198, Palette.PictureCell)))];
        unlockedContainer.Children.Add(Unlocked);
        // These cells are not wrapped in a RevealedPart, so they come into view together with
        // NextSection.
        nextLevelUnlockedContainer.Children.Add(
            next.Select(one => Cell(one, next.Count > FewNextCells ? 108 : 158, Palette.Inset.WithAlpha(.75f)))
        );
        (UnlockedSection.Shown, NextSection.Shown, news.Shown) = (unlocked.Count > 0, next.Count > 0, unlocked.Count + next.Count > 0);
    }

    static Inset Cell(Unlock unlock, float width, Colour colour)
    {
        // The picture is 47% as high as the cell is wide: a cell of 198 gets 178 by about 93, one
        // of 108 gets 88 by about 51. Without a Picture no icon is loaded, but the size still
        // holds the place.
        var picture = new Picture { Size = new(width - 20, width * .47f) };
        unlock.Picture?.LoadIcon(picture);
        return new Inset(4)
        {
            Name = unlock.Name,
            Colour = colour,
            Padding = (4, 10),
            Width = width,
            Children =
            {
                picture,
                new Text(unlock.Name, width > 180 ? 27 : 23) { Size = new(width - 8, 50), ShrinkToFit = true },
            },
        };
    }

    public void Celebrate() => confetti.Emit(140);

    /// <summary>Counts the reward up from 0.</summary>
    public DurationAction CountReward() =>
        levelUpReward.Count(CountTime, 0, silver, CurrencyType.Basic.GetConfiguration().FormatString, "N0");

    public void ShowContinue()
    {
        goOn.Shown = true;
        var runner = goOn.GetActionRunner();
        // Runs the entrance on unscaled time, so slowed or stopped game time does not hold it up.
        runner.UnscaledTime = true;
        runner.AddEntrance(Tween.Scale(goOn.Transform, .3f, [.7f, 1.15f, 1]));
    }

    /// <summary>
    /// Jumps to the end state by dropping the parts' running actions and writing the full reward.
    /// Sections that Show has hidden stay hidden, since only opacity and scale are set, and the
    /// Continue button is left to ShowContinue.
    /// </summary>
    public void ShowAll()
    {
        foreach (var part in Opening.Concat(Unlocked).Append(UnlockedSection).Append(NextSection).Append(RewardSection))
            part.AppearAtOnce();
        levelUpReward.Value = CurrencyType.Basic.ToString(silver, shortStr: false);
    }

    /// <summary>Light that turns slowly behind the level.</summary>
    sealed class Rays : Graphic
    {
        const int Count = 14;
        const float Radius = 2600;
        float turn;

        public Rays() => At = Place.Fill();

        protected override void Paint(Painter painter, Area area)
        {
            // At .012 turns a second a full round takes about 83 seconds; the remainder by 1 keeps
            // the value below one turn.
            turn = (turn + painter.Seconds * .012f) % 1;
            var center = new Vector2(area.Left + area.Width * .2f, area.Top - area.Height * .28f);
            // Each ray covers half of its fourteenth of a turn, about 13 degrees, so light and gap
            // are equally wide.
            for (var i = 0; i < Count; i++)
                painter.Pie(center, Radius, turn + i / (float)Count, .5f / Count, Palette.Glass.WithAlpha(.07f));
        }
    }
}
