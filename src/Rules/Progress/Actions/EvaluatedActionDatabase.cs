using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The rules of one occasion, or of all of them together.</summary>
public sealed class EvaluatedActionDatabase : ItemDatabase<EvaluatedAction, EvaluatedAction>
{
    readonly HashSet<int> usedUniqueIndices;
    readonly Dictionary<Type, Array> byKind = [];

    /// <summary>Reads the rules. The occasions share the saved bits, and so the set of used ones.</summary>
    public EvaluatedActionDatabase(List<object?>? itemDefinitions, HashSet<int>? usedUniqueIndices = null)
    {
        this.usedUniqueIndices = usedUniqueIndices ?? [];
        Build(itemDefinitions);
    }

    public EvaluatedActionDatabase(params ReadOnlySpan<EvaluatedActionDatabase> children)
    {
        usedUniqueIndices = [];
        foreach (var child in children)
        foreach (var action in child)
        {
            if (Get(action.ID) != null)
                Complain(LogLevel.Warning, $"Two evaluated action databases include the same ID: {action.ID}");
            Replace(action);
        }
    }

    protected override EvaluatedAction? MakeItem(int index, string? type, ItemSource source)
    {
        EvaluatedAction? action = type switch
        {
            "quest" => new EvaluatedQuestEvent(source, index),
            "achievement" => new EvaluatedAchievement(source, index),
            "leaderboard" => new EvaluatedLeaderboard(source, index),
            _ => null,
        };
        if (action == null)
            EngineLog.Write(
                LogLevel.Warning,
                $"Evaluated action \"{source.GetText("name", "<No Name>")}\" (ID {source.GetText("id", "<No ID>")}) has unknown type \"{type}\"; skipping"
            );
        if (action is EvaluatedAchievement { UniqueIndex: var bit })
        {
            if (bit >= EvaluatedAchievement.MaxCount)
                throw new ArgumentException($"Invalid unique index {bit} in achievement {action.Name}");
            if (!usedUniqueIndices.Add(bit))
                throw new ArgumentException($"Reused unique index {bit} in achievement {action.Name}");
        }
        return action is { Enabled: true } ? action : null;
    }

    /// <summary>Runs all rules in two passes over one context. A rule that throws is reported, and the others still run.</summary>
    public void Evaluate(SaveGame saveGame, EvaluatorVariables context)
    {
        ForEach(action => action.PrepareEvaluateAction(saveGame, context));
        ForEach(action => action.EvaluateAction(saveGame, context));
    }

    void ForEach(Action<EvaluatedAction> run)
    {
        foreach (var action in this)
            try
            {
                run(action);
            }
            catch (Exception e)
            {
                World.Report(e, $"The rule {action.ID} failed");
            }
    }

    /// <summary>The rules of a kind, sorted. Every caller gets the same array: never change it.</summary>
    public T[] GetItems<T>()
        where T : EvaluatedAction
    {
        if (!byKind.TryGetValue(typeof(T), out var items))
            byKind[typeof(T)] = items = this.OfType<T>().OrderBy(action => action.SortOrder).ToArray();
        return (T[])items;
    }

    /// <summary>The rules of a kind, in the order of the catalogue.</summary>
    public IEnumerable<T> GetUnorderedItems<T>()
        where T : EvaluatedAction => this.OfType<T>();

    public AwardData? GetAwardForAchievement(string id) => Get<EvaluatedAchievement>(id)?.Award;

    /// <summary>The boards of a lake; without one those of the whole world.</summary>
    public IEnumerable<EvaluatedLeaderboard> GetLeaderboards(GameLeaderboards.LeaderboardType type, Lake? lake) =>
        GetItems<EvaluatedLeaderboard>().Where(board => board.Type == type && (lake == null ? board.Global : board.Location == lake.ID));
}
