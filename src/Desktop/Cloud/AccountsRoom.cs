/*
 * Builds a test page whose buttons start sign-in flows, show the alerts for session states and
 * bring about mishaps, such as a cloud that refuses. Register makes the scene and the script steps
 * known, so it must run before a script uses them. Buttons, steps and the status line all go
 * through the same static properties to the running game's save, identity provider and cloud. The
 * waiting steps share InRealTime, which polls a condition until it holds, or fails the script.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using FlowType = Halvik.FacebookSigninFlowType;
using State = Vantor.Saving.IdentityProvider.State;

namespace Halvik.Desktop;

/// <summary>Every flow around accounts by a press, the mishaps that they must cope with, and the script steps for both.</summary>
sealed class AccountsRoom : Component
{
    const string Scene = "Accounts";
    /// <summary>
    /// One hour, 60 * 60 * 1000, which SetClock adds to the time that it passes off as the
    /// server's.
    /// </summary>
    const long WrongByMilliseconds = 3_600_000;

    static readonly (string, Action)[] Flows =
    [
        ("Account button", static () => Display(FlowType.Abbreviated)),
        ("Before the lessons", static () => Display(FlowType.BeforeTutorial)),
        ("At the first menu", static () => Display(FlowType.OnStart)),
        ("Error at the start", static () => new FacebookSigninErrorFlow(Save, FlowType.Full, switchAccount: false, null).StartFlow()),
    ];

    static readonly (string, Action)[] Alerts =
    [
        ("Session not restored", static () => Display(State.PreviouslyAuthenticated)),
        ("While restoring", static () => Display(State.RestoringSession)),
        ("While signing in", static () => Display(State.SigningIn)),
        ("While signing out", static () => Display(State.SigningOut)),
        ("No cloud at all", static () => new FacebookSignoutFlow(null).RefuseWithoutCloud()),
    ];

    /// <summary>
    /// The last two are switches: each reads the present state and sets its opposite, so a second
    /// press undoes the first.
    /// </summary>
    static readonly (string, Action)[] Mishaps =
    [
        ("Session expires", static () => Provider.LogOutDueToError()),
        ("Cloud refuses / works", static () => Cloud.Refuses = !Cloud.Refuses),
        ("Clock wrong / right", static () => SetClock(wrong: !TimeUtil.IsSystemClockDefinitelySetIncorrectly)),
    ];

    readonly Text status = new("", 38);

    /// <summary>
    /// Looked up anew at each use, because signing in can put another game in place of the current
    /// one.
    /// </summary>
    static SaveGame Save => HalvikSaveManager.Instance!.CurrentSaveGame;
    static IdentityProvider Provider => IdentityProviderFacebook.Instance;
    /// <summary>
    /// The page works only with a FolderCloud: the cast throws for any other kind, and the status
    /// line needs it in every frame.
    /// </summary>
    static FolderCloud Cloud => (FolderCloud)SaveDoors.Cloud!;

    /// <summary>
    /// Steps: `accounts` opens this page; `wait-for-cloud "text"` and `wait-for-cloud-idle` wait in real time, which the
    /// cloud's threads take; so does `wait-for-game NAME`, for the lakes, coins and records that `remember-game NAME` saw.
    /// </summary>
    public static void Register()
    {
        Scenes.Register(Scene, Build);
        // Shared by the two game steps below, which is why their lambdas are not static.
        // Remembering under a used name overwrites the earlier entry, and waiting for a name never
        // remembered throws.
        var remembered = new Dictionary<string, string>();
        Script.AddInstantStep("accounts", static (_, _) => Scenes.Load(Scene));
        Script.AddStep("wait-for-cloud", static (script, arguments) => InRealTime(script, () => Script.Find(arguments[0]) != null));
        // Idle means that the current message is not a wait dialog. With no message at all the
        // comparison is null != true, which also counts as idle.
        Script.AddStep(
            "wait-for-cloud-idle",
            static (script, _) =>
                InRealTime(
                    script,
                    static () =>
                        MessageQueueManager.Instance.CurrentMessage?.Message.ID.StartsWith(WaitDialog.Template, StringComparison.Ordinal)
                        != true
                )
        );
        Script.AddInstantStep("remember-game", (_, arguments) => remembered[arguments[0]] = Belongings());
        Script.AddStep("wait-for-game", (script, arguments) => InRealTime(script, () => remembered[arguments[0]] == Belongings()));
    }

    /// <summary>
    /// Joins what identifies a game's progress into one text, so that two states can be compared as
    /// strings. Any difference in the written JSON, even in its order, makes them unequal.
    /// </summary>
    static string Belongings() =>
        $"{Save.GameData.Player.PlayerName} {(int)Save.GameData.Player.Prestor} {Save.Currency.Basic.Balance} {Save.Currency.Premium.Balance} "
        + string.Join(' ', ((string[])["Lakes", "Fish"]).Select(static part => Json.Write(Dump()[part])));

    /// <summary>
    /// Goes through the bytes that MainData makes of the save, so the comparison sees the
    /// serialized form and not the objects in memory.
    /// </summary>
    static ObjectDictionary Dump() =>
        Json.ParseObject(System.Text.Encoding.UTF8.GetString(new MainData(Save, SaveRecords.NewMetadata()).Game.Bytes))!;

    static IEnumerator InRealTime(Script script, Func<bool> isDone)
    {
        // The condition is tested before the deadline, so a step whose condition already holds
        // ends without waiting a frame. Otherwise each round gives up one frame and then sleeps
        // two milliseconds, which leaves the cloud's threads real time to work even when frames
        // pass quickly.
        for (var until = Clock.MachineNow.AddMinutes(2); !isDone(); Thread.Sleep(2))
        {
            if (Clock.MachineNow > until)
            {
                script.Fail("It did not come within two minutes.");
                yield break;
            }
            yield return null;
        }
    }

    static void Display(FlowType type) => FacebookSigninDialogManager.DisplayFacebookDialog(Save, type, null);

    static void Display(State state) => FacebookSigninDialogManager.DisplayForState(state, Save, FlowType.Abbreviated, null);

    /// <summary>Makes the device's clock wrong or right again, by setting the server's, as the device's cannot be set from here.</summary>
    static void SetClock(bool wrong) =>
        TimeManager.Instance.SetReceivedTimestampFromServer(
            TimeManager.CurrentTimeMillis() + (wrong ? WrongByMilliseconds : 0),
            TimeManager.GetElapsedRealtime(),
            TimeManager.FavoredTimestampSource
        );

    /// <summary>
    /// Rebuilt in every frame instead of on events. The session and the game's owner are shown
    /// separately because they can differ; an owner's name that is null or empty reads as "nobody".
    /// </summary>
    protected override void OnUpdate() =>
        status.Value = Text.AsWritten(
            $"{(Provider.Authenticated ? $"Signed in as {Provider.HumanReadableIdentity}" : "Not signed in")}   ·   "
                + $"The game belongs to {(Save.Identity.IdentityName is { Length: > 0 } owner ? owner : "nobody")}   ·   "
                + (Cloud.Refuses ? "The cloud refuses" : "The cloud works")
        );

    static void Build(Scene scene)
    {
        // The room must be both a component of the canvas, for its updates to run, and the source
        // of the status text placed on the page.
        var room = new AccountsRoom();
        var page = new Column(26)
        {
            At = Place.Top(150),
            Align = Align.Start,
            Children = { Part("Flows", Flows), Part("Unlikely alerts", Alerts), Part("Mishaps", Mishaps), room.status },
        };
        scene.Add(new Canvas(Scene) { Components = { room }, Children = { new Backdrop(), new TopBar(Scene), page } });
    }

    static Widget Part(string title, (string Label, Action Pressed)[] buttons) =>
        Gallery.Part(
            title,
            new Grid(4, 22)
            {
                CellSize = new(400, 92),
                Children =
                {
                    buttons.Select(static button => new Button(button.Label, Face.Blue, pressed: button.Pressed) { LabelSize = 34 }),
                },
            }
        );
}
