using Xunit.Abstractions;

// The engine's services are process-wide, so tests run one after another.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Halvik.Tests;

/// <summary>Runs the test classes in the order of their names, not at random, so that a failure comes again in the next run.</summary>
public sealed class TestOrder : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> testCollections) =>
        testCollections.OrderBy(static collection => collection.DisplayName, StringComparer.Ordinal);
}
