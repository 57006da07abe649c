/*
 * Checks which objects a CachingObjectFactory with capacity two gives up, and how requests for one
 * object share a fetch. The nested Cache stores each fetch callback in Fetches instead of
 * answering it, so a test decides when a reply comes and whether the fetch fails. Held lists the
 * cached IDs in sorted order, so it shows what is kept but not how recently it was used.
 */
using Vantor.Orvane.TeamPlay;

namespace Halvik.Tests;

public sealed class CacheTests : CleanTest
{
    static readonly DateTime Never = DateTime.MinValue;

    readonly Cache cache = new();

    sealed class Cache() : CachingObjectFactory<ulong, Clan, object?>(new("test"), capacity: 2)
    {
        public List<TeamPlayCallback<Clan>> Fetches { get; } = [];
        public bool Throws { get; set; }

        public string Held => string.Concat(Cached.Select(clan => clan.ClanID).Order());

        protected override Clan CreateNew(ulong objectID) => new(Session, objectID, "");

        /// <summary>
        /// The throw is evaluated before Add is called, so a failed fetch leaves nothing in
        /// Fetches.
        /// </summary>
        protected override void Fetch(ulong objectID, DateTime timeRequirement, object? fetchHint, TeamPlayCallback<Clan> callback) =>
            Fetches.Add(Throws ? throw new InvalidOperationException() : callback);
    }

    /// <summary>
    /// In "1 2 1 3" the second use of 1 leaves 2 the oldest, so 3 pushes out 2. In "+1 2 3 4" the
    /// retained 1 does not count towards the two.
    /// </summary>
    [Theory]
    [InlineData("1 2 3", "23")]
    [InlineData("1 2 1 3", "13")]
    [InlineData("+1 2 3 4", "134")]
    [InlineData("+1 2 3 -1", "13")]
    [InlineData("1 2 -1 3", "23")]
    public void The_least_recently_used_goes_unless_it_is_retained(string steps, string held)
    {
        foreach (var step in steps.Split(' '))
        {
            var id = (ulong)(step[^1] - '0');
            if (step[0] == '-')
                Assert.True(cache.Release(id));
            else if (cache.GetCachedOrCreateNew(id) is var clan && step[0] == '+')
                cache.Retain(id, clan);
        }
        Assert.Equal(held, cache.Held);
        Assert.False(cache.Release(9));
    }

    [Fact]
    public void Those_who_wait_share_one_fetch_whatever_their_callbacks_do()
    {
        var clan = cache.GetCachedOrCreateNew(1);
        var heard = new List<Clan?>();
        // As old as required is not fresh.
        cache.Get(1, clan.LastUpdate, null, (_, _) => throw new InvalidOperationException());
        // Asks again while the reply is being handed out, which must start a second fetch and not
        // join the finished one.
        cache.Get(1, Never, null, (_, _) => cache.Get(1, Never, null, null));
        cache.Get(1, Never, null, (_, value) => heard.Add(value));
        Assert.Single(cache.Fetches)(new(), clan);
        Assert.Equal([clan], heard);
        Assert.Equal(2, cache.Fetches.Count);
    }

    [Fact]
    public void A_fetch_that_throws_answers_its_caller_and_blocks_nobody()
    {
        Error? error = null;
        cache.Throws = true;
        cache.Get(1, Never, null, (response, _) => error = response!.Error);
        Assert.NotNull(error);
        cache.Throws = false;
        cache.Get(1, Never, null, null);
        // Had the failed fetch stayed pending, the second Get would have joined it and Fetches
        // would be empty.
        Assert.Single(cache.Fetches);
    }
}
