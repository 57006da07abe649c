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

    /// <summary>The new name that the player is asked to confirm.</summary>
    string? unknown;

    AccountChooser(Func<string, bool> isNew)
    {
        this.isNew = isNew;
        signIn = new Button("Sign in", Face.Orange, pressed: Yes) { Name = "ChooseAccount", Interactable = false };
    }

    string Typed => account.Value.Trim();

    /// <summary>
    /// Asks for an account; the answer is null when the player cancels. A new name is taken only when the player says so, since a mistyped
    /// one would begin another game.
    /// </summary>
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
        chooser.account.Changed = _ => chooser.Show(newName: null);
        chooser.account.Ended = _ =>
        {
            if (!Keys.WentDown(Key.Enter) || !chooser.signIn.Interactable)
                return;
            // A second press of the key comes too quickly to confirm what has not been read.
            if (chooser.unknown == null)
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
        if (unknown != null || !isNew(Typed))
        {
            base.Yes();
            return;
        }
        Show(newName: Typed);
        account.Focus();
    }

    void Show(string? newName)
    {
        unknown = newName;
        signIn.Interactable = Typed != "";
        signIn.Label = newName == null ? "Sign in" : "Use this name";
        Message =
            newName == null
                ? Invitation
                : $"There is no game of {Text.AsWritten(newName)} yet. Is the name misspelled? Then type it again.";
    }
}
