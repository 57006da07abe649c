using Vantor.Engine;
using Vantor.Engine.Interface;

/// <summary>Makes things when they are asked for.</summary>
public interface IContentProvider<out T>
{
    bool ContentAvailable { get; }
    T? GenerateContent();
}

/// <summary>Works off a list of functions.</summary>
public sealed class ListBasedContentProvider<T>(IEnumerable<Func<T>> contents) : IContentProvider<T>
{
    readonly Queue<Func<T>> contents = new(contents);

    public bool ContentAvailable => contents.Count > 0;

    public T? GenerateContent() => contents.TryDequeue(out var make) ? make() : default;
}

/// <summary>Fills a long list as the player comes to its end: rows that nobody scrolls to cost nothing.</summary>
public sealed class LazyScrollViewContentGenerator : Component
{
    const int FirstRows = 7;
    const float AtTheEnd = .00001f;
    IContentProvider<SceneObject>? provider;

    /// <summary>Rows added each time the end is reached.</summary>
    public int NewContentCount { get; set; } = 3;

    /// <summary>The scroll view on the same object unless it is set.</summary>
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

    /// <summary>Throws the rows away and goes back to the top.</summary>
    public void Clear()
    {
        provider = null;
        View?.Content.Fill<Widget>([], static row => row);
        View?.Offset = default;
    }

    /// <summary>False when there is nothing left.</summary>
    public bool AddContent()
    {
        if (provider is not { ContentAvailable: true })
            return false;
        View?.Children.Add(provider.GenerateContent());
        return true;
    }

    /// <summary>0 is the lower end.</summary>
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
