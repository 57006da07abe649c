using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Makes things one at a time, when they are asked for.</summary>
public interface IContentProvider<out T>
{
    bool ContentAvailable { get; }
    T? GenerateContent();
}

/// <summary>Makes things with a list of functions, each of which is called once.</summary>
public sealed class ListBasedContentProvider<T>(IEnumerable<Func<T>> contents) : IContentProvider<T>
{
    readonly Queue<Func<T>> contents = new(contents);

    public bool ContentAvailable => contents.Count > 0;

    public T? GenerateContent() => contents.TryDequeue(out var make) ? make() : default;
}

/// <summary>Fills a long list as the player comes to its end, so that rows to which nobody scrolls cost nothing.</summary>
public sealed class LazyScrollViewContentGenerator : Component
{
    const int FirstRows = 7;
    const float AtTheEnd = .00001f;
    IContentProvider<SceneObject>? provider;

    /// <summary>How many rows are added each time the end is reached.</summary>
    public int NewContentCount { get; set; } = 3;

    /// <summary>The scroll view; unless it is set, the one on the same object.</summary>
    public ScrollView? View { get; set; }

    protected override void OnCreate()
    {
        View ??= Get<ScrollView>();
        View?.Moved += position => ScrollViewScrolled(position.Y);
    }

    public void Initialize(IContentProvider<SceneObject> contentProvider)
    {
        provider = contentProvider;
        AddContents(FirstRows);
    }

    /// <summary>Removes the rows and goes back to the top.</summary>
    public void Clear()
    {
        provider = null;
        View?.Content.Fill<Widget>([], static row => row);
        View?.Offset = default;
    }

    /// <summary>Adds a row. False when there is none left.</summary>
    public bool AddContent()
    {
        if (provider is not { ContentAvailable: true })
            return false;
        View?.Children.Add(provider.GenerateContent());
        return true;
    }

    /// <summary>Adds rows when the view has reached its lower end, which is position 0.</summary>
    public void ScrollViewScrolled(float position)
    {
        if (position < AtTheEnd)
            AddContents(NewContentCount);
    }

    void AddContents(int count)
    {
        while (count-- > 0 && AddContent()) { }
    }
}
