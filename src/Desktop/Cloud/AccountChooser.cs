using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Desktop;

/// <summary>The sign-in window. It has a canvas of its own, since the game takes no input while it is open.</summary>
sealed class AccountChooser : Dialog
{
    const int Order = 1500,
        LongestName = 40;
    const string Invitation = "Your name is your account. Type the same one next time, and your game comes back.";

    readonly TextField account = new("Your name", LongestName)
    {
        Name = "AccountName",
        FontSize = 54,
        Size = new(DialogCard.Width - 96, 100),
    };

    readonly Button signIn;
    readonly Func<string, bool> isNew;

    /// <summary>Whether the player has been told what taking the typed name means.</summary>
    bool isWarned;

    AccountChooser(Func<string, bool> isNew)
    {
        this.isNew = isNew;
        signIn = new Button("Sign in", Face.Orange, pressed: Yes) { Name = "ChooseAccount", Interactable = false };
    }

    string Typed => account.Value.Trim();

    /// <summary>
    /// What the player must know before the typed name is taken, and the button that takes it all the same. Whoever signs in takes a
    /// guest's game along, which may be that of somebody else in the house, and a mistyped name would begin another game.
    /// </summary>
    (string Message, string Accept)? Warning
    {
        get
        {
            if (
                HalvikSaveManager.Instance?.CurrentSaveGame is
                { Identity.ID: null or "", GameData.Player.PlayerName: { Length: > 0 } guest }
            )
                return guest.Equals(Typed, StringComparison.OrdinalIgnoreCase)
                    ? null
                    : (
                        $"This is {Text.AsWritten(guest)}'s game. Do you want your own? "
                            + $"Type {Text.AsWritten(guest)} first, then press \"Switch Account\".",
                        "It's my game"
                    );
            return isNew(Typed)
                ? ($"There is no game of {Text.AsWritten(Typed)} yet. Is the name misspelled? Then type it again.", "Use this name")
                : null;
        }
    }

    /// <summary>Asks for an account; the answer is null when the player cancels.</summary>
    public static void Ask(Func<string, bool> isNew, Action<string?> answered)
    {
        var chooser = new AccountChooser(isNew);
        var window = chooser.OnCard(
            "AccountChooser",
            "Who is fishing?",
            Invitation,
            content: [chooser.account, new Note("There is no password: whoever shares this cloud folder can sign in as you.", 30)],
            buttons: [chooser.signIn, new Button("Cancel", Face.Blue, pressed: chooser.Cancel)]
        );
        chooser.account.Changed = _ => chooser.Show(null);
        chooser.account.Ended = _ =>
        {
            if (!Keys.WentDown(Key.Enter) || !chooser.signIn.Interactable)
                return;
            // A second press of the key comes too quickly to confirm what has not been read.
            if (!chooser.isWarned)
                chooser.Yes();
            else
                chooser.account.Focus();
        };
        var canvas = new Canvas("Sign-in", Order) { IsAlwaysEnabled = true, Children = { window } };
        chooser.Callback = (_, result) =>
        {
            canvas.Object.Destroy();
            answered(result == DialogResult.Yes ? chooser.Typed : null);
        };
        Scenes.Persistent.Add(canvas);
    }

    protected override void OnStart()
    {
        base.OnStart();
        account.Focus();
    }

    public override void Yes()
    {
        if (isWarned || Warning is not { } warning)
        {
            base.Yes();
            return;
        }
        Show(warning);
        // A double click must not confirm what has not been read.
        signIn.ComeUpAnew();
        account.Focus();
    }

    void Show((string Message, string Accept)? warning)
    {
        isWarned = warning != null;
        signIn.Interactable = Typed != "";
        (Message, signIn.Label) = warning ?? (Invitation, "Sign in");
    }
}
