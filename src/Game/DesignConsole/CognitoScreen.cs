/*
 * Shows how the save's backing stands and offers buttons that act on the cloud save by hand.
 * `Create` looks up the backing once for the identity and the deletion, while the status line and
 * the buttons ask the current save manager anew. `Status` turns the backing's two flags into a
 * sentence.
 */
using Vantor.DesignConsole;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik;

/// <summary>The cloud save: its state, and saving, syncing and wiping by hand.</summary>
public static class CognitoScreen
{
    static HalvikSaveManager Manager => HalvikSaveManager.Instance!;

    public static DesignConsoleScreen Create()
    {
        // Null for any other kind of backing. The page then leaves out the identity line, and a
        // confirmed deletion does nothing.
        var cloud = Manager.Backing as CognitoEngineSaveBacking;
        if (cloud is { CanSync: true })
            cloud.CacheCognitoIdentityID();
        return new(
            "Cognito",
            (form, console) =>
            {
                form.Text(Status(Manager.Backing));
                if (cloud != null)
                    form.SelectableText("", $"Identity ID:{cloud.CognitoIdentityID}");
                form.Button("Sync", static () => Manager.Cloud.Synchronize());
                form.Button("Save If Necessary", static () => Manager.SaveData(synchronize: true));
                // Differs from the button above only in `force`.
                form.Button("Force Save Now", static () => Manager.SaveData(synchronize: true, force: true));
                console.Link(
                    "Delete Dataset",
                    () =>
                        DesignConsoleScreen.Confirmation(
                            "Confirm delete dataset",
                            "Are you sure?",
                            "Delete Dataset",
                            () => cloud?.DeleteMainDataset()
                        )
                );
                form.Button("Wipe Data & Sign Out", static () => Manager.Account.SignOutAndResetGame());
                form.Button("Trigger Fake Unresolvable Conflict", Manager.Conflicts.TriggerFakeUserRequiredConflict);
            }
        );
    }

    /// <summary>
    /// Lack of syncing is tested first, so a backing that is also unsupported is reported by its
    /// type name.
    /// </summary>
    static string Status(SaveBacking backing) =>
        !backing.SupportsSyncing ? $"SaveManager backing ({backing.GetType().FullName}) DOES NOT SUPPORT syncing."
        : backing.Supported ? "Cognito is enabled."
        : "Cognito is NOT SUPPORTED on this platform (or is DISABLED due to an error or because app version is outdated.)";
}
