/*
 * Chooses which numbered slot, if any, keeps the console's settings, and saves, loads or clears
 * the others. The slot in use is one number in Preferences, read again at each draw, so both pages
 * agree on it. The overview page turns autosave off or resets the values, and links to a page for
 * each slot. The file work is done by GameplayConfigurationConstantsManager, here called Manager.
 */
using Vantor.Engine;
using Manager = Vantor.Util.GameplayConfigurationConstantsManager;

namespace Vantor.DesignConsole;

/// <summary>Where the console's settings are kept between two runs.</summary>
public static class SlotScreens
{
    /// <summary>
    /// Lies outside the valid slots 0 to 4, and is also what SlotInUse returns when no preference
    /// was ever stored.
    /// </summary>
    public const int NoSlot = -1;
    const int Slots = 5;

    public static int SlotInUse
    {
        get => Preferences.GetInt(Manager.PlayerPrefsSaveSlotKey, NoSlot);
        private set
        {
            // Saved at once, so the choice holds for the next launch even if nothing else saves
            // the preferences.
            Preferences.SetInt(Manager.PlayerPrefsSaveSlotKey, value);
            Preferences.Save();
        }
    }

    public static DesignConsoleScreen DesignConsoleSaveScreen() =>
        new(
            "Save Design Console",
            static (form, console) =>
            {
                form.Text(
                    SlotInUse == NoSlot
                        ? "Changes are <b>NOT</b> being autosaved. Console values will revert to their defaults on application launch."
                        : $"Changes are being automatically saved to slot {SlotInUse}. On application launch, {SlotInUse} will be automatically loaded."
                );
                // Changes only the preference; the file of the slot that was in use stays as it
                // is.
                if (form.Button("Disable Autosave"))
                    SlotInUse = NoSlot;
                if (form.Button("Reset To Defaults"))
                    Manager.ResetToDefaults();
                form.Text("");
                foreach (var slot in Enumerable.Range(0, Slots))
                    console.Link($"Slot {slot}...", () => DesignConsoleSaveSlotScreen(slot));
            }
        );

    static DesignConsoleScreen DesignConsoleSaveSlotScreen(int slot)
    {
        // The result of the last action, shown before the file's state from the next draw on,
        // until another action replaces it or the page is closed.
        var outcome = "";
        return new(
            $"Save Slot {slot}",
            (form, _) =>
            {
                // The slot in use gets an explanation and no buttons, so it cannot be loaded over
                // or cleared from this page while it is being autosaved.
                if (SlotInUse == slot)
                {
                    form.Text("Changes are being saved automatically to this slot and it will be reloaded on application launch");
                    return;
                }
                // Checked once, before the buttons, so after a first save the load and clear
                // buttons appear at the next draw.
                var exists = Manager.GetSaveFileExists(slot);
                form.Text(
                    outcome
                        + (
                            exists
                                ? $"Data last saved in this slot on {Manager.GetSaveFileModificationTime(slot)}"
                                : "No data exists in this file."
                        )
                );
                if (form.Button("Use slot"))
                {
                    // From the next draw on, the page takes the early return above.
                    SlotInUse = slot;
                    Manager.SaveFile(slot);
                }
                form.Text(
                    "Using a slot saves the current configuration to it immediately (overwriting existing values, if any.) "
                        + "Changes are automatically saved to this slot and this slot is used automatically on the next launch"
                );
                if (form.Button("Save current configuration to slot"))
                    outcome = Manager.SaveFile(slot) ? "Saved. " : "Error saving. ";
                form.Text("Saving the current configuration writes the current configuration to another slot you are not using");
                // Loading and clearing need a file, so both are left out for an empty slot.
                if (!exists)
                    return;
                // A null result from LoadFile means failure; anything else counts as loaded.
                if (form.Button("Load configuration from slot"))
                    outcome = Manager.LoadFile(slot) != null ? "Loaded. " : "Error loading. ";
                form.Text(
                    "Loads the configuration in this slot, but does not automatically save to this slot or load it on a future launch. "
                        + "If you are already using a different save slot, pressing this button will copy the data from this slot to that slot."
                );
                if (form.Button("Clear this slot"))
                    outcome = Manager.DeleteFile(slot) ? "Deleted. " : "Error deleting. ";
                form.Text("Deletes all saved data for this slot.");
            }
        );
    }
}
