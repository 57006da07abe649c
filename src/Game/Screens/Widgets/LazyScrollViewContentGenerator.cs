using Vantor.Engine;
using Vantor.Engine.Interface;

/// Makes things when they are asked for.
public interface IContentProvider<out T>
{
    bool ContentAvailable { get; }
    T? GenerateContent();
}

/// Works off a list of functions.
public sealed class ListBasedContentProvider<T>(IEnumerable<Func<T>> contents) : IContentProvider<T>
{
    readonly Queue<Func<T>> contents = new(contents);

    public bool ContentAvailable => contents.Count > 0;

    public T? GenerateContent() => contents.TryDequeue(out var make) ? make() : default;
}

/// Fills a long list as the player comes to its end: rows that nobody scrolls to cost nothing.
public sealed class LazyScrollViewContentGenerator : Component
{
    const int FirstRows = 7;
    const float AtTheEnd = .00001f;
    IContentProvider<SceneObject>? provider;

    /// Rows added each time the end is reached.
    public int NewContentCount { get; set; } = 3;

    /// The scroll view on the same object unless it is set.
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

    /// Throws the rows away and goes back to the top.
    public void Clear()
    {
        provider = null;
        View?.Content.Fill<Widget>([], static row => row);
        View?.Offset = default;
    }

    /// False when there is nothing left.
    public bool AddContent()
    {
        if (provider is not { ContentAvailable: true })
            return false;
        View?.Children.Add(provider.GenerateContent());
        return true;
    }

    /// 0 is the lower end.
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
