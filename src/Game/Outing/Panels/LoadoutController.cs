using System.Collections;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Ui;

namespace Halvik;

/// <summary>The open tackle box before a cast: the gear in use, each piece a way into the shop, and the outing's challenge.</summary>
public sealed class LoadoutController : Card
{
    const string Source = "Loadout";

    /// <summary>The most seconds that a lake waits for the pictures, since those of the shop may be under way before them.</summary>
    const float PatienceForPictures = 2;

    readonly LakeController lake;
    readonly Slot lure,
        rod,
        reel,
        line;

    public LoadoutController(LakeController lake)
        : base("Your gear", gap: 30)
    {
        this.lake = lake;
        At = Place.Center(0, -46);
        Shown = false;
        Name = "Loadout";
        lure = new("Lure", ChooseLure);
        rod = new("Rod", ChooseRod);
        reel = new("Reel", ChooseReel);
        line = new("Line", ChooseLine);
        ChallengeDisplayer = new ChallengeDisplayer(460, isLarge: true)
        {
            Outing = lake.Game,
            Height = 546,
            Spread = true,
        };
        GoButton = new Button("Fish!", Face.Orange, Icons.Hook, EquipmentSelectionFinished) { Name = "Go fishing", Size = new(460, 108) };
        Children.Add(
            new Row(32)
            {
                Align = Align.Start,
                Children =
                {
                    new Grid(2, 26) { lure, rod, line, reel },
                    ChallengeDisplayer,
                },
            }
        );
        Children.Add(
            new Row(28)
            {
                Width = 1338,
                Spread = true,
                Children =
                {
                    new Button("Leave", Face.Blue, Icons.Exit, PressedBack) { Height = 92 },
                    GoButton,
                },
            }
        );
    }

    public ChallengeDisplayer ChallengeDisplayer { get; }
    public Button GoButton { get; }

    Player Player => lake.Game.Player;

    /// <summary>Shows the gear anew, also after a screen that covered the panel has closed.</summary>
    protected override void OnEnable()
    {
        var messages = MessageQueueManager.Instance.GameMessages;
        Refresh();
        if (lake.Game is SoloGame { FinishedChallenge: { } finished } solo)
        {
            solo.ConsumeFinishedChallenge();
            if (finished.IsFailed() && !finished.IsCompletedSuccessfully(lake.SaveGame))
                messages.QueueAlert($"You failed the challenge {finished.Challenge?.Name}.", "Alert");
        }
        ChallengeDisplayer.SetOuting(lake.Game);
        messages.QueueMessage(new InvisibleActionMessage(), _ => lake.SaveGame.Tutorials.Step(TutorialStep.LoadoutDisplayed, lake));
    }

    /// <summary>Fills the panel and fetches its pictures while the lake loads, so that it opens whole.</summary>
    public IEnumerator Prepare()
    {
        Refresh();
        if (lake.Game is SoloGame { CurrentChallenge: { } challenge })
            ChallengeDisplayer.SetChallengeLocation(lake.Game.Location, challenge, lake.SaveGame);
        for (var left = PatienceForPictures; left > 0 && !HasPictures(); left -= Clock.UnscaledDeltaTime)
            yield return null;
    }

    /// <summary>Whether the pictures have been taken. Each is asked for, so that they are taken together.</summary>
    bool HasPictures() => lure.HasPicture() & rod.HasPicture() & reel.HasPicture() & line.HasPicture() & ChallengeDisplayer.HasPicture();

    public void Refresh()
    {
        var box = new TackleBox(lake.Game, lake.SaveGame);
        lure.Show(Player.SelectedLure, box);
        lure.CountsNothing.Shown =
            lake.Game is TournamentGame { Tournament.Completion.OnlyLure: { } only }
            && Player.SelectedLure is { } chosen
            && chosen.ID != only;
        rod.Show(Player.SelectedRod, box);
        reel.Show(Player.SelectedReel, box);
        line.Show(Player.SelectedLine, box);
    }

    public void ChooseLure() => OpenShop(Player.SelectedLure, "lure");

    public void ChooseRod() => OpenShop(Player.SelectedRod, "rod");

    public void ChooseReel() => OpenShop(Player.SelectedReel, "reel");

    public void ChooseLine() => OpenShop(Player.SelectedLine, "line");

    /// <summary>Opens the shop on an item, or on the page of its kind when the item is no longer sold.</summary>
    static void OpenShop(InventoryItem? item, string tag)
    {
        var page = VeveduZoz.Instance.Store.GetItems(tag);
        Overlay
            .ActiveOverlay.OrNull()
            ?.DisplayShop(Source, Array.Find(page, seller => seller.PrimaryInventoryItem == item?.ID) ?? page.FirstOrDefault());
    }

    public void PressedBack() => lake.Exit.Leave();

    public void EquipmentSelectionFinished() => lake.Input.Object.SendMessage(nameof(ChooseEquipmentPhase.SelectedEquipment));

    /// <summary>A button for one kind of gear. It shows the name of the kind while none of the selected item is left.</summary>
    sealed class Slot : Button
    {
        readonly string kind;
        readonly Picture picture = new() { Size = new(350, 160) };
        readonly Text name = new("", 36)
        {
            Width = 378,
            Wrap = false,
            ShrinkToFit = true,
        };
        readonly Text use = new("one an\nouting", 24, Font.Bold) { IsNote = true, At = Place.TopRight(30, 74) };
        readonly Pill count = new("", height: 44) { At = Place.TopRight(24, 22) };

        public Slot(string kind, Action pressed)
            : base("", Face.Cream, pressed: pressed)
        {
            this.kind = kind;
            Name = kind;
            Size = new(410, 256);
            LabelSize = 14;
            var cell = new Inset(0)
            {
                Size = new(382, 178),
                Padding = 4,
                Colour = Palette.PictureCell,
                Children = { picture },
            };
            Children.Add([
                new Column(6) { cell, name },
                new Text(kind, 26, Font.Bold) { IsNote = true, At = Place.TopLeft(28, 20) },
                count,
                use,
                CountsNothing,
            ]);
        }

        /// <summary>Warns that the tournament is for another lure.</summary>
        public Sticker CountsNothing { get; } =
            new("Does not count here", Face.Red, 24)
            {
                At = Place.Top(144),
                Tilt = -3,
                Shown = false,
            };

        public void Show(InventoryItem? item, TackleBox box)
        {
            var left = item == null ? 0 : box.CountOf(item);
            (name.Value, Face) = left > 0 ? (item!.Name ?? "", Face.Cream) : (kind, Face.Gold);
            (count.Shown, count.Text.Value) = (
                left > 0 && !item!.UnlimitedUse,
                $"{left} {kind.ToLowerInvariant()}{(left == 1 ? "" : "s")}"
            );
            use.Shown = count.Shown && item is FishingLine;
            var show = picture.Await(left > 0 ? null : Icons.Plus);
            picture.Scale = left > 0 ? 1 : .5f;
            if (left > 0)
                item!.LoadIcon(show);
        }

        public bool HasPicture() => picture.Sprite?.MakeReady() ?? false;

        protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
            painter.Slab(area, 26, face, 8, MathF.Min(sunk, 6), glow, largeShadow: false, onPaper: true);
    }
}
