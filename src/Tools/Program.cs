/*
 * Sets en-US formats before the command runs, whatever the system's culture.
 */
using System.Globalization;
using Halvik.Tools;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");
return Command.Run(args);
