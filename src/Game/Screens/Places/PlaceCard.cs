using Vantor.Config.File;
using Vantor.Engine.Interface;

/// What awaits the angler at a place: weather, water, the fish that live there, and the way there.
sealed class PlaceCard : Card
{
    const float CardWidth = 520,
        Inner = 440;

    /// One row. It gets what the rest leaves.
    const float FishHeight = 106;

    readonly Picture weatherIcon = new(Icons.Sun, 52) { Colour = Palette.Rust },
        waterIcon = new(Icons.WaterClear, 52) { Colour = Palette.Blue };
    readonly Text weather =
            new("", 32)
            {
                Width = 330,
                Wrap = false,
                ShrinkToFit = true,
                Align = TextAlign.Left,
            },
        water = new("", 32);
    readonly Sentence description = new("", 31);
    readonly Note caught = new("", 28);
    readonly Grid fish = new(3, 10) { CellSize = new(140, 106) };
    readonly Column actions = new(14) { Align = Align.Stretch };

    public PlaceCard()
        : base("Lake", gap: 14)
    {
        (At, Width, Height, Pack, Align) = (Place.TopRight(48, 166), CardWidth, 866, Align.Start, Align.Stretch);
        Padding = new Edges(40, 70, 40, 38);
        (Plank!.Width, Plank.Padding) = (CardWidth - 50, (60, 8));
        (Plank.Title.FontSize, Plank.Title.Wrap, Plank.Title.ShrinkToFit) = (52, false, true);
        Children.Add(
            new Inset(6)
            {
                Colour = Palette.PaperCell.WithAlpha(.75f),
                Padding = (20, 10),
                Align = Align.Start,
                Children =
                {
                    new Row(16) { weatherIcon, weather },
                    new Row(16) { waterIcon, water },
                },
            }
        );
        Children.Add(description);
        Children.Add(
            new Row(0)
            {
                Spread = true,
                Width = Inner,
                Children = { new Text("Fish here", 34), caught },
            }
        );
        Children.Add(new ScrollView(fish) { Height = FishHeight, Grow = 1 });
        Children.Add(actions);
    }

    public void Show(Item place, Lake lake, DateTime day, IEnumerable<string> fishHere, SaveGame saveGame)
    {
        (Plank!.Title.Value, description.Value) = (place.Name ?? "", place.Description);
        ShowWeather(lake, day);
        var species = fishHere.Distinct().Select(id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>().ToArray();
        caught.Value =
            $"{species.Count(one => saveGame.GameData.Fish.GetLargestFishAcrossAllLakes(one.ID) != null)} of {species.Length} caught";
        fish.Fill(species, static () => new FishCell(), static (cell, one) => cell.Show(one));
    }

    void ShowWeather(Lake lake, DateTime day)
    {
        var (sky, condition) = (lake.GetWeather(day), lake.GetWaterCondition(day));
        weatherIcon.Sprite = sky switch
        {
            WeatherType.Sunny => Icons.Sun,
            WeatherType.LightRain => Icons.Rain,
            _ => Icons.HeavyRain,
        };
        weather.Value = sky.Description(0, includeTemperature: false);
        waterIcon.Sprite = condition == WaterConditionType.Clear ? Icons.WaterClear : Icons.WaterMurky;
        water.Value = $"{condition.Description()} water";
    }

    /// What can be done with the place, the main thing first.
    public void Offer(IEnumerable<Widget?> choices) => actions.Fill(choices.OfType<Widget>(), static choice => choice);

    sealed class FishCell : Inset
    {
        readonly Picture picture = new() { Size = new(124, 66) };
        readonly Text name = new("", 24, Font.Bold)
        {
            Width = 128,
            Wrap = false,
            ShrinkToFit = true,
        };

        public FishCell()
            : base(2)
        {
            (Colour, Padding) = (Palette.PictureCell, (6, 3));
            Children.Add([picture, name]);
        }

        public void Show(Fish fish)
        {
            name.Value = fish.Name ?? "";
            fish.LoadIcon(picture);
        }
    }
}
