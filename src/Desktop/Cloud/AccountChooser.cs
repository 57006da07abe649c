using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Desktop;

/// <summary>The sign-in window. It has a canvas of its own, since the game takes no input while it is open.</summary>
sealed class AccountChooser : Dialog
{
    const int Order = 1500,
        LongestName = 40;

    readonly TextField account = new("Your name", LongestName)
    {
        Name = "AccountName",
        FontSize = 54,
        Size = new(DialogCard.Width - 96, 100),
    };

    /// <summary>Asks for an account; the answer is null when the player cancels.</summary>
    public static void Ask(Action<string?> answered)
    {
        var chooser = new AccountChooser();
        var signIn = new Button("Sign in", Face.Orange, pressed: chooser.Yes) { Name = "ChooseAccount", Interactable = false };
        var window = chooser.OnCard(
            "AccountChooser",
            "Who is fishing?",
            "Your name is your account. Type the same one next time, and your game comes back.",
            content: [chooser.account, new Note("There is no password: whoever shares this cloud folder can sign in as you.", 30)],
            buttons: [signIn, new Button("Cancel", Face.Blue, pressed: chooser.Cancel)]
        );
        chooser.account.Changed = name => signIn.Interactable = name.Trim() != "";
        chooser.account.Ended = _ =>
        {
            if (Keys.WentDown(Key.Enter) && signIn.Interactable)
                chooser.Yes();
        };
        var canvas = new Canvas("Sign-in", Order) { IsAlwaysEnabled = true, Children = { window } };
        chooser.Callback = (_, result) =>
        {
            canvas.Object.Destroy();
            answered(result == DialogResult.Yes ? chooser.account.Value.Trim() : null);
        };
        Scenes.Persistent.Add(canvas);
    }

    protected override void OnStart()
    {
        base.OnStart();
        account.Focus();
    }
}
