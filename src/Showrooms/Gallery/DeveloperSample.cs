using ImGuiNET;
using Vantor.Engine.Interface;

/// A developer window with a little of everything.
static class DeveloperSample
{
    static bool isShown,
        flag;
    static float strength = .4f;
    static string text = "perch";
    static int presses;

    public static void Toggle()
    {
        isShown = !isShown;
        if (isShown)
            DeveloperWindow.Drawing += Draw;
        else
            DeveloperWindow.Drawing -= Draw;
    }

    static void Draw()
    {
        ImGui.SetNextWindowPos(new(60, 60), ImGuiCond.FirstUseEver);
        ImGui.Begin("Developer window", ImGuiWindowFlags.AlwaysAutoResize);
        ImGui.Text($"{InterfaceLayer.Quads} quads in {InterfaceLayer.Batches} batches");
        if (ImGui.Button("Count"))
            presses++;
        DeveloperWindow.Mark("Count");
        ImGui.SameLine();
        ImGui.Text($"{presses}");
        ImGui.Checkbox("Flag", ref flag);
        ImGui.SliderFloat("Strength", ref strength, 0, 1);
        ImGui.InputText("Fish", ref text, 40);
        ImGui.End();
    }
}
