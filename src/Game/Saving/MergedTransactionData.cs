/*
 * Seals MergedTransactionDataBase into a type with both serialization inclusion levels set to
 * None.
 */
using Vantor.Saving;

[SerializationInclusionStrategy(InclusionStrategyLevel.None, InclusionStrategyLevel.None)]
public sealed class MergedTransactionData : MergedTransactionDataBase;
