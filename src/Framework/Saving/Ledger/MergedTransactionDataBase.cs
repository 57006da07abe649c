namespace Vantor.Saving;

/// What was bought, claimed and won outside ordinary play. Copies of two devices merge by identifier.
[SerializationInclusionStrategy(InclusionStrategyLevel.None, InclusionStrategyLevel.None)]
public class MergedTransactionDataBase : ReflectionSerializable
{
    public virtual void Merge(MergedTransactionDataBase other) { }
    public void BecomeCurrentGame(ISaveGameBase saveGame) { }
    public void ResignCurrentGame() { }
}
