/*
 * Clones a scene object whose component holds the same child in five kinds of collection, and
 * checks that the copy's collections hold the copied child while the originals stay as they were.
 */
using Vantor.Engine;

namespace Halvik.Tests;

public class CloneTests : CleanTest
{
    sealed class Holder : Component
    {
        public readonly HashSet<SceneObject> Set = [];
        public readonly Dictionary<SceneObject, int> Counts = [];
        public readonly Queue<SceneObject> Queue = [];
        public readonly Stack<SceneObject> Stack = [];
        public readonly LinkedList<SceneObject> Chain = [];
    }

    [Fact]
    public void A_clone_has_collections_of_its_own_that_hold_its_own_children()
    {
        var (holder, child) = (new Holder(), new SceneObject("Child"));
        holder.Set.Add(child);
        holder.Counts[child] = 3;
        holder.Queue.Enqueue(child);
        holder.Stack.Push(child);
        holder.Chain.AddLast(child);

        // The child also hangs under the root, so the clone has a copied child for the references
        // in the collections to point to.
        var clone = new SceneObject("Root", holder) { child }.Clone();
        var (copy, copiedChild) = (clone.Require<Holder>(), clone.Children[0]);

        Assert.True(copy.Set.Remove(copiedChild));
        Assert.Equal(3, copy.Counts[copiedChild]);
        Assert.Same(copiedChild, copy.Queue.Dequeue());
        Assert.Same(copiedChild, copy.Stack.Pop());
        Assert.True(copy.Chain.Remove(copiedChild));
        // Four of the copied collections are empty by now, so an original that shared its storage
        // would have lost its child too.
        Assert.All([holder.Set, holder.Queue, holder.Stack, holder.Chain], (IEnumerable<SceneObject> kept) => Assert.Equal([child], kept));
    }
}
