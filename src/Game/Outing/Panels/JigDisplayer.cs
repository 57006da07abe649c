/*
 * Follows the player's swipes through a lure's jig pattern on a row of arrow tiles. SetKnown
 * creates the tiles and must come before Show, which marks the tile at index and moves index on.
 * SuccessJig, CancelJig and TimeoutJig end an attempt by setting index back to 0. After a cancel
 * or timeout the panel hides only while the pattern is not fully known.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The steps of the lure's pattern: once the player has found them all, they are shown; until then only what was swiped.</summary>
public sealed class JigDisplayer : Component
{
    const float HideDelay = .5f;
    const float PauseBetweenFailures = .05f;

    readonly List<JigArrow> arrows = [];
    readonly Row row = new(14);
    readonly Text title = new("Jig pattern", 32);

    int index;

    /// <summary>What the tiles show; null until the player has found all steps.</summary>
    public IReadOnlyList<LureSwipeDirection>? KnownPattern { get; private set; }

    public static JigDisplayer Build(Canvas canvas)
    {
        var display = new JigDisplayer();
        canvas.Children.Add(
            new Panel(14)
            {
                Name = "JigDisplayer",
                At = Place.BottomLeft(46, 42),
                Padding = (28, 20),
                Align = Align.Start,
                Shown = false,
                Components = { display },
                Children = { display.title, display.row },
            }
        );
        return display;
    }

    /// <summary>Shows the tiles of a pattern, which stay empty until the player has found all its steps.</summary>
    public void SetKnown(int knownStepCount, IReadOnlyList<LureSwipeDirection> directions)
    {
        var isKnown = knownStepCount >= directions.Count;
        KnownPattern = isKnown ? directions : null;
        title.Value = isKnown ? "Jig pattern" : $"Jig pattern: {knownStepCount} of {directions.Count} found";
        while (arrows.Count < directions.Count)
        {
            var arrow = new JigArrow();
            arrows.Add(arrow);
            row.Children.Add(arrow);
        }
        // Tiles are reused, not removed: after a pattern of 5, one of 3 hides tiles 3 and 4 and
        // clears their direction.
        for (var i = 0; i < arrows.Count; i++)
        {
            arrows[i].Shown = i < directions.Count;
            arrows[i].Known = isKnown && i < directions.Count ? directions[i] : null;
        }
        if (isKnown)
            Object.Active = true;
    }

    /// <summary>
    /// A null direction only opens the panel and calls off a pending hide.
    /// </summary>
    public void Show(LureSwipeDirection? direction)
    {
        Object.Active = true;
        CancelInvoke(Hide);
        // Swipes beyond the last shown tile are ignored.
        if (direction is { } swiped && index < arrows.Count && arrows[index].Shown)
            arrows[index++].Swiped(swiped);
    }

    public void SuccessJig()
    {
        foreach (var arrow in arrows.Take(index))
            arrow.Succeed();
        index = 0;
    }

    public void CancelJig()
    {
        // Failures start .05 s apart, so the fourth tile's comes at .15 s. Fail skips a waiting
        // tile without a known direction.
        for (var i = 0; i < arrows.Count; i++)
            arrows[i].Fail(i * PauseBetweenFailures);
        End();
    }

    public void TimeoutJig()
    {
        foreach (var arrow in arrows)
            arrow.Clear();
        End();
    }

    void End()
    {
        index = 0;
        // Hide runs half a second later unless Show cancels it first.
        if (KnownPattern == null)
            Invoke(Hide, HideDelay);
    }

    public void Hide()
    {
        CancelInvoke(Hide);
        foreach (var arrow in arrows)
            arrow.Clear();
        index = 0;
        Object.Active = false;
    }
}
