using Halvik.Desktop;

namespace Halvik.Tools;

/// <summary>Prints what the game has scheduled in a data folder, in the order of local time.</summary>
static class RemindersCommand
{
    public static int Run(string[] args)
    {
        new SaveSession(args).ChooseDataFolder();
        foreach (var reminder in NotificationTray.ReadStored().OrderBy(static reminder => reminder.FireDate))
            Console.WriteLine($"{reminder.FireDate.ToLocalTime():yyyy-MM-dd HH:mm}  {reminder.ID, -12}  {reminder.Title}  {reminder.Body}");
        return 0;
    }
}
