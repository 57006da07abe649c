namespace Vantor.Ui;

/// <summary>
/// Makes its action only when its turn comes, from what is true then. Without one nothing happens.
/// A group that it is part of does not know its length.
/// </summary>
public sealed class LazyAction(Func<IAction?> evaluator) : IAction
{
    IAction? innerAction;

    public float Duration => innerAction?.Duration ?? 0;
    public float Elapsed => innerAction?.Elapsed ?? 0;

    public bool Update(float dt) => (innerAction ??= evaluator())?.Update(dt) ?? true;

    public void Finish() => (innerAction ??= evaluator())?.Finish();

    public void Rewind()
    {
        innerAction?.Rewind();
        innerAction = null;
    }
}
