/*
 * Checks the search for templates across bundles, the sharing of asynchronous loads, and the task
 * performer that lets several callers wait for one piece of work. Bundles are searched in the
 * order in which they were added. SlowBundle holds a load open until the test completes it, and
 * Work counts how often its task is really begun. Log lines are collected instead of printed,
 * because several tests fail on purpose.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class PrefabLoaderTests : CleanTest
{
    readonly List<string> log = [];

    public PrefabLoaderTests()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        EngineLog.LineLogged += line => log.Add(line.Text);
    }

    sealed class Spinner : Component;

    /// <summary>A bundle that answers when the test says so.</summary>
    sealed class SlowBundle(string name, object? asset) : AssetBundle(name)
    {
        /// <summary>
        /// Each request made of this bundle waits on this one source, so setting its result ends
        /// them together.
        /// </summary>
        public readonly TaskCompletionSource<object?> Loading = new();
        public int Loads;

        public override bool Contains(string assetName) => assetName == "Card";

        public override object? Load(string assetName, Type type) => asset;

        public override AssetRequest LoadAsync(string assetName, Type type)
        {
            Loads++;
            return new AssetRequest(Loading.Task);
        }
    }

    [Fact]
    public void Templates_are_found_by_the_last_part_of_their_name_and_components_on_the_first_that_has_them()
    {
        var (plain, spinning) = (new TemplateBundle("plain"), new TemplateBundle("spinning"));
        plain.Add("Card", () => new SceneObject("Plain card"));
        // A template that throws must not end the search: the bundle after it supplies the whole
        // one.
        plain.Add("Broken", () => throw new InvalidOperationException("on purpose"));
        spinning.Add("Card", () => new SceneObject("Spinning card", new Spinner()));
        spinning.Add("Broken", () => new SceneObject("Whole"));
        PrefabLoader.AddAssetBundle(plain);
        PrefabLoader.AddAssetBundle(spinning);
        PrefabLoader.AddAssetBundle(new SceneTableBundle("scenes"));
        Scenes.Register("Lake", _ => { });
        // The folders before the last slash are ignored, and the first bundle wins.
        Assert.Equal("Plain card", PrefabLoader.LoadObject<SceneObject>("ui/dialogs/Card")!.Name);
        // The card in the first bundle has no Spinner, so the search passes over it to the second
        // bundle.
        Assert.Equal("Spinning card", PrefabLoader.GetPrefabComponent<Spinner>("Card")!.Object.Name);
        Assert.Equal("Whole", PrefabLoader.LoadObject<SceneObject>("Broken")!.Name);
        Assert.Equal(["Broken.prefab", "Card.prefab", "Broken.prefab", "Card.prefab"], PrefabLoader.GetPrefabs());
        Assert.Contains("Lake", PrefabLoader.GetScenes());

        Assert.Null(PrefabLoader.LoadObject<SceneObject>("Lake"));
        Assert.Contains("Unable to load a game object named \"Lake\" from any asset bundle or resources.", log);
        // The scene table was added as well, but it is not counted among the bundles checked for
        // templates.
        Assert.Contains("Checked 2 asset bundles: plain,spinning", log);
        PrefabLoader.RemoveAssetBundle(plain);
        Assert.Equal("Spinning card", PrefabLoader.LoadObject<SceneObject>("Card")!.Name);
    }

    [Fact]
    public void Requests_for_the_same_share_one_load()
    {
        var bundle = new SlowBundle("slow", null);
        PrefabLoader.AddAssetBundle(bundle);
        var card = new SceneObject("Card");
        var told = new List<string>();
        PrefabLoader.Load("Card", loaded => told.Add($"first {loaded?.Name}"), asynchronous: true);
        // This callback throws when it is told. The one after it must still hear the result.
        PrefabLoader.Load("Card", _ => throw new InvalidOperationException("on purpose"), asynchronous: true);
        // This request does not ask for asynchronous loading, yet it joins the load under way and
        // is told with the others.
        PrefabLoader.Load("Card", loaded => told.Add($"third {loaded?.Name}"));
        // A direct load does not wait for the open request; it asks the bundle itself, which gives
        // null here.
        Assert.Null(PrefabLoader.LoadObject<SceneObject>("Card"));
        World.Step(3);
        Assert.Empty(told);
        bundle.Loading.SetResult(card);
        World.Step();
        Assert.Equal(["first Card", "third Card"], told);
        Assert.Equal(1, bundle.Loads);
    }

    sealed class Work(Func<int, IEnumerator> steps) : MultiCallbackTaskPerformer<string, string>
    {
        public int Begun;

        protected override IEnumerator DoPerformTask(string task, Action<string?> loadedCallback)
        {
            // The result is handed over before the steps run, so the work already has one when it
            // fails or is stopped. The count is raised first, which makes the first run number 1.
            loadedCallback(task + ++Begun);
            yield return steps(Begun);
        }
    }

    [Fact]
    public void Work_that_fails_or_is_given_up_answers_everyone_and_can_be_asked_for_again()
    {
        static IEnumerator Fail()
        {
            yield return null;
            throw new InvalidOperationException("on purpose");
        }
        static IEnumerator Wait()
        {
            // The full name is needed because the local function is itself called Wait and would
            // hide the engine's class.
            yield return Vantor.Engine.Wait.Seconds(10);
        }
        // Only the first run fails; later runs wait far longer than the test steps.
        var work = new Work(time => time == 1 ? Fail() : Wait());
        var answers = new List<string?>();
        var screen = Scenes.Persistent.Add(new SceneObject("Screen")).Add(new Spinner());
        screen.StartRoutine(work.PerformTask("a", answers.Add));
        screen.StartRoutine(work.PerformTask("a", answers.Add));
        World.Step(2);
        // The second caller joined the first run, and the failure answers both.
        Assert.Equal(2, answers.Count);
        var given = screen.StartRoutine(work.PerformTask("a", answers.Add));
        World.Step();
        // Stopping the routine that carries the work must still answer its caller, or that caller
        // would wait for ever.
        given.Stop();
        Assert.Equal(3, answers.Count);
        screen.StartRoutine(work.PerformTask("a", answers.Add));
        // Four calls make three runs: the shared one that failed, the stopped one, and a new one
        // that begins at once. A run left registered after its end would keep this at two.
        Assert.Equal(3, work.Begun);
    }
}
