namespace Vantor.Engine.Graphics;

/// <summary>
/// Keeps the program alive on Mesa's software renderer, llvmpipe. It frees the fence of a render pass when all of its threads have counted
/// it, although the last of them has yet to unlock the fence's mutex. On a busy machine that thread may lose the processor just
/// there, and then writes into freed memory. A sync object holds a reference to the fence until later passes are over, for which every thread
/// was needed.
/// </summary>
static unsafe class PassFences
{
    /// <summary>More than there are passes in two frames.</summary>
    const int Kept = 128;

    static readonly nint[] Held = new nint[Kept];
    static int next;

    /// <summary>
    /// Sends on what has been drawn, and holds that pass. Call it wherever one ends: before a change of the target, around a blit and after
    /// a presented frame.
    /// </summary>
    public static void Hold()
    {
        if (!Gpu.IsSoftware)
            return;
        Gl.DeleteSync(Held[next]);
        Held[next] = Gl.FenceSync(Gl.CommandsComplete, 0);
        next = (next + 1) % Kept;
    }
}
