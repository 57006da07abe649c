using System.Numerics;
using System.Runtime.InteropServices;
using ImGuiNET;

namespace Vantor.Engine.Interface;

/// Windows for developers, drawn with Dear ImGui over everything else. They are there while something wants to draw:
/// <code>DeveloperWindow.Drawing += DrawConsole;   // ImGui.Begin("Console"); … ImGui.End();</code>
public static class DeveloperWindow
{
    static readonly Dictionary<string, Vector2> Marks = [];
    static Action? drawing;
    static Desk? desk;

    static DeveloperWindow()
    {
        ImGuiLibrary.Prepare();
        FreshStart.Add(Close);
    }

    /// Called once a frame, also while the game's time stands still.
    public static event Action? Drawing
    {
        add
        {
            drawing += value;
            Open();
        }
        remove => drawing -= value;
    }

    public static bool IsOpen => drawing != null;

    /// The pointer is over a developer window and does not reach the game.
    public static bool HasPointer => IsOpen && desk.Exists() && ImGui.GetIO().WantCaptureMouse;

    /// A text field has the keyboard.
    public static bool HasKeyboard => IsOpen && desk.Exists() && ImGui.GetIO().WantTextInput;

    /// Lets scripts press the item that was drawn last.
    public static void Mark(string name) => Marks[name] = (ImGui.GetItemRectMin() + ImGui.GetItemRectMax()) / 2;

    static void Open()
    {
        if (desk.Exists())
            return;
        desk = Scenes.Persistent.Add(new SceneObject("Developer Window")).Add(new Desk());
    }

    static void Close()
    {
        (drawing, desk) = (null, null);
        Marks.Clear();
        Script.Finders.Remove(Find);
    }

    static Vector2? Find(string name) =>
        Marks.TryGetValue(name, out var place) ? new Vector2(place.X / Window.Width, 1 - place.Y / Window.Height) : null;

    /// Last in the frame, so that what is drawn is what the frame made.
    [LateOrder(10000)]
    sealed class Desk : Component, IFrameLayer
    {
        readonly ImGuiRenderer renderer = new();
        nint context,
            font;

        public int Order => FrameLayers.Developer;

        protected override void OnEnable()
        {
            context = ImGui.CreateContext();
            ImGui.SetCurrentContext(context);
            var io = ImGui.GetIO();
            io.ConfigFlags |= ImGuiConfigFlags.NavEnableKeyboard;
            KeepNoFile(io);
            LoadFont(io);
            PaintInGameColours();
            FrameLayers.Add(this);
            PointerRouter.PointerIsElsewhere = static () => HasPointer;
            PointerRouter.KeyboardIsElsewhere = static () => HasKeyboard;
            Script.Finders.Insert(0, Find);
        }

        protected override void OnDisable()
        {
            FrameLayers.Remove(this);
            Script.Finders.Remove(Find);
            (PointerRouter.PointerIsElsewhere, PointerRouter.KeyboardIsElsewhere) = (null, null);
            renderer.Forget();
            ImGui.DestroyContext(context);
            Marshal.FreeHGlobal(font);
        }

        protected override void OnLateUpdate()
        {
            if (drawing == null)
            {
                Object.Destroy();
                return;
            }
            FeedInput(ImGui.GetIO());
            Marks.Clear();
            ImGui.NewFrame();
            try
            {
                drawing();
            }
            catch (Exception e)
            {
                World.Report(e, "A developer window failed");
            }
            ImGui.Render();
        }

        public void Draw() => renderer.Draw(ImGui.GetDrawData());

        static void FeedInput(ImGuiIOPtr io)
        {
            io.DisplaySize = new Vector2(Window.Width, Window.Height);
            io.DeltaTime = MathF.Max(1e-4f, Clock.UnscaledDeltaTime);
            io.AddMousePosEvent(Pointer.PixelPosition.X, Window.Height - Pointer.PixelPosition.Y);
            io.AddMouseButtonEvent(0, Pointer.IsHeld);
            if (Pointer.Wheel != 0)
                io.AddMouseWheelEvent(0, Pointer.Wheel);
            io.AddInputCharactersUTF8(Keys.Typed);
            foreach (var (key, code) in KeyCodes)
                if (Keys.WentDown(key) || Keys.WentUp(key))
                    io.AddKeyEvent(code, Keys.IsHeld(key));
        }

        static readonly (Key, ImGuiKey)[] KeyCodes =
        [
            (Key.Enter, ImGuiKey.Enter),
            (Key.Tab, ImGuiKey.Tab),
            (Key.Space, ImGuiKey.Space),
            (Key.Backspace, ImGuiKey.Backspace),
            (Key.Delete, ImGuiKey.Delete),
            (Key.Left, ImGuiKey.LeftArrow),
            (Key.Right, ImGuiKey.RightArrow),
            (Key.Up, ImGuiKey.UpArrow),
            (Key.Down, ImGuiKey.DownArrow),
            (Key.Home, ImGuiKey.Home),
            (Key.End, ImGuiKey.End),
            (Key.PageUp, ImGuiKey.PageUp),
            (Key.PageDown, ImGuiKey.PageDown),
            (Key.Control, ImGuiKey.ModCtrl),
            (Key.Shift, ImGuiKey.ModShift),
            (Key.A, ImGuiKey.A),
            (Key.C, ImGuiKey.C),
            (Key.V, ImGuiKey.V),
            (Key.X, ImGuiKey.X),
            (Key.Z, ImGuiKey.Z),
        ];

        /// The context reads from the memory as long as it lives.
        void LoadFont(ImGuiIOPtr io)
        {
            var file = FontFile.ReadFile(Font.Body);
            font = Marshal.AllocHGlobal(file.Length);
            Marshal.Copy(file, 0, font, file.Length);
            unsafe
            {
                var config = new ImFontConfigPtr(ImGuiNative.ImFontConfig_ImFontConfig()) { FontDataOwnedByAtlas = false };
                io.Fonts.AddFontFromMemoryTTF(font, file.Length, MathF.Round(20 * MathF.Max(1, Canvas.PixelsPerUnit)), config);
                config.Destroy();
                io.Fonts.Build();
            }
        }

        /// It would write its windows' places into whatever folder the game was started from.
        static unsafe void KeepNoFile(ImGuiIOPtr io) => io.NativePtr->IniFilename = null;

        static void PaintInGameColours()
        {
            ImGui.StyleColorsDark();
            var style = ImGui.GetStyle();
            (style.WindowRounding, style.FrameRounding, style.GrabRounding, style.ScrollbarRounding, style.WindowBorderSize) = (
                10,
                6,
                6,
                8,
                1
            );
            (style.FramePadding, style.ItemSpacing) = (new Vector2(8, 4), new Vector2(8, 6));
            Set(ImGuiCol.WindowBg, Palette.Deep.WithAlpha(.94f));
            Set(ImGuiCol.PopupBg, Palette.Deep);
            Set(ImGuiCol.Border, Palette.Glass.WithAlpha(.4f));
            Set(ImGuiCol.TitleBg, Palette.Night);
            Set(ImGuiCol.TitleBgActive, Palette.Blue);
            Set(ImGuiCol.FrameBg, Palette.Night.WithAlpha(.8f));
            Set(ImGuiCol.FrameBgHovered, Palette.Lake);
            Set(ImGuiCol.Button, Palette.Blue);
            Set(ImGuiCol.ButtonHovered, Palette.Teal);
            Set(ImGuiCol.ButtonActive, Palette.Orange);
            Set(ImGuiCol.Header, Palette.Lake);
            Set(ImGuiCol.HeaderHovered, Palette.Blue);
            Set(ImGuiCol.CheckMark, Palette.Gold);
            Set(ImGuiCol.SliderGrab, Palette.Gold);
            Set(ImGuiCol.Text, Palette.Cream);
            void Set(ImGuiCol what, Colour colour) => style.Colors[(int)what] = colour.ToVector();
        }
    }
}
