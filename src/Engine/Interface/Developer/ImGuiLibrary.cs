using System.Buffers.Binary;
using System.Reflection;
using System.Runtime.InteropServices;
using ImGuiNET;

namespace Vantor.Engine.Interface;

/// Finds the native part of Dear ImGui. The one that the package brings wants a C library of 2023 for two functions
/// that older systems have under their old names; there a copy that asks for those is loaded.
static class ImGuiLibrary
{
    static readonly byte[] NewVersionHash = [0xB8, 0x91, 0x96, 0x06],
        OldVersionHash = [0x75, 0x1A, 0x69, 0x09];

    public static void Prepare() => NativeLibrary.SetDllImportResolver(typeof(ImGui).Assembly, Load);

    static nint Load(string name, Assembly assembly, DllImportSearchPath? search)
    {
        if (NativeLibrary.TryLoad(name, assembly, search, out var found) || !OperatingSystem.IsLinux())
            return found;
        var file = Path.Combine(AppContext.BaseDirectory, "runtimes", "linux-x64", "native", "libcimgui.so");
        if (!File.Exists(file))
            return 0;
        var copy = Path.Combine(DataFolder.Temporary, "libcimgui.so");
        File.WriteAllBytes(copy, ForOldSystems(File.ReadAllBytes(file)));
        return NativeLibrary.Load(copy);
    }

    static byte[] ForOldSystems(byte[] library)
    {
        var bytes = library.AsSpan();
        var newName = bytes.IndexOf("__isoc23_sscanf\0"u8);
        if (newName >= 0)
            "sscanf\0"u8.CopyTo(bytes[newName..]);
        // An entry of the table of needed versions: hash, two small numbers, where the version's name is, the next entry.
        const int nameAt = 8;
        var oldVersion = bytes.IndexOf(OldVersionHash);
        for (var at = bytes.IndexOf(NewVersionHash); at >= 0 && oldVersion >= 0; at = bytes.IndexOf(NewVersionHash))
        {
            OldVersionHash.CopyTo(bytes[at..]);
            BinaryPrimitives.WriteInt32LittleEndian(
                bytes[(at + nameAt)..],
                BinaryPrimitives.ReadInt32LittleEndian(bytes[(oldVersion + nameAt)..])
            );
        }
        return library;
    }
}
