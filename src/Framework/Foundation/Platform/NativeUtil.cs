using System.Runtime.InteropServices;

namespace Vantor.Util;

/// <summary>Arrays as native libraries take and give them: a block of pointers that ends with a zero one. Texts are UTF-16.</summary>
public static class NativeUtil
{
    public static int CountArrayElements(nint array)
    {
        var count = 0;
        while (array != 0 && Marshal.ReadIntPtr(array, count * nint.Size) != 0)
            count++;
        return count;
    }

    /// <summary>Frees the block, but not what it points to.</summary>
    public static nint[]? ToIntPtrArray(nint array)
    {
        if (array == 0)
            return null;
        var pointers = new nint[CountArrayElements(array)];
        Marshal.Copy(array, pointers, 0, pointers.Length);
        Marshal.FreeCoTaskMem(array);
        return pointers;
    }

    /// <summary>Frees the block and its texts.</summary>
    public static string[]? ToStringArray(nint array)
    {
        if (ToIntPtrArray(array) is not { } pointers)
            return null;
        var texts = Array.ConvertAll(pointers, static pointer => Marshal.PtrToStringUni(pointer)!);
        Array.ForEach(pointers, Marshal.FreeCoTaskMem);
        return texts;
    }

    /// <summary>The caller frees the result with `FreeStringArray`.</summary>
    public static nint StringArrayToIntPtr(string?[]? strings)
    {
        if (strings == null)
            return 0;
        if (Array.IndexOf(strings, null) is >= 0 and var missing)
            throw new ArgumentNullException($"strings[{missing}]");
        nint[] pointers = [.. strings.Select(Marshal.StringToHGlobalUni), 0];
        var array = Marshal.AllocCoTaskMem(pointers.Length * nint.Size);
        Marshal.Copy(pointers, 0, array, pointers.Length);
        return array;
    }

    public static void FreeStringArray(nint array) => Array.ForEach(ToIntPtrArray(array) ?? [], Marshal.FreeHGlobal);
}
