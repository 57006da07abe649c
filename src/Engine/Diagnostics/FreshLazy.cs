namespace Vantor.Engine;

/// <summary>
/// A value that is made when it is first asked for, by one thread while the others wait, and made anew after a fresh start.
/// </summary>
public sealed class FreshLazy<T>
{
    Lazy<T> value;

    public FreshLazy(Func<T> make)
    {
        value = new(make);
        FreshStart.Add(() => value = new(make));
    }

    public T Value => value.Value;
}
