namespace Vantor.Ui;

/// <summary>
/// Makes its action only when its turn comes, from the state of things at that moment; null does nothing. Its length is not
/// known before.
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
