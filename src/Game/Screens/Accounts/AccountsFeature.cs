public static class AccountsFeature
{
    public static void Register() => ScreenTemplates.Add(FacebookSignoutFlow.Template, FacebookSignoutFlow.BuildDialog);
}
