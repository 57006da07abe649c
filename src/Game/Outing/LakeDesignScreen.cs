/*
 * Builds console pages that steer a running outing: weather, water, wind, underwater effects, the
 * secret hotspot and the fish on the line. `Create` makes the first page, which links to the wind
 * and bucket pages; all three check on each draw that the lake still exists. `CatchNow` and
 * `HookNow` are static and need no page: each destroys the current lure, lets `Stage` swap the
 * fish in the water, then switches to the caught or the fighting phase. `Stage` has to run before
 * that switch, because it cancels what the still current phase had scheduled.
 */
using System.Numerics;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The fishing scene's page of the design console: it forces what is otherwise left to chance.</summary>
public sealed class LakeDesignScreen(LakeController lake, LocationContent place)
{
    /// <summary>The square of a distance that is farther than any fish gets.</summary>
    const float SqrAnyDistance = 10_000;

    Game Game => lake.Game;

    public DesignConsoleScreen Create() => ScreenOfThisScene(DesignConsoleScreen.DefaultTitle, DrawSceneControls);

    /// <summary>Makes a page that tells when its scene has gone, which the console's pages outlive.</summary>
    DesignConsoleScreen ScreenOfThisScene(string title, Action<Form, DesignConsoleDisplayer> draw) =>
        new(
            title,
            (form, console) =>
            {
                // Checked on each draw rather than once, since the scene can go while the page is
                // open. The `draw` callbacks can therefore use the lake and its content without a
                // check of their own.
                if (lake.Exists())
                    draw(form, console);
                else
                    form.Text("This outing is over.");
            }
        );

    /// <summary>Switches an effect while the camera is under water. Above it, the next dive reads the tuning values.</summary>
    void UpdateEffect<T>(bool shouldBeEnabled)
        where T : UnderwaterEffect
    {
        if (!place.WaterTransition.CenterAboveWater)
            place.WaterTransition.SetEffectEnabled<T>(shouldBeEnabled);
    }

    void DrawSceneControls(Form form, DesignConsoleDisplayer console)
    {
        console.Link("Wind", WindScreen);
        // The jump buttons show only during a fight with a fish on the hook. Both set the same
        // start distance, the square of 100, and differ only in `BigJump`.
        if (lake.Input.Get<FightingPhase>() is { Enabled: true, HookedFish: { } fish })
            foreach (var (title, isBig) in new[] { ("Make Fish Jump Big", true), ("Make Fish Jump Little", false) })
                if (form.Button(title))
                {
                    (fish.Fight.BigJump, fish.Fight.SqrJumpStartDistance) = (isBig, SqrAnyDistance);
                    console.CloseConsole();
                }
        console.Link("Fish Bucket", FishBucketScreen);
        form.Choice(
            "Weather",
            Game.Weather,
            weather =>
            {
                Game.Weather = weather;
                // A place without weather settings still stores the choice in the game; only the
                // visible switch is skipped. The water conditions below work the same way.
                place.Weather?.EnableSettings(weather);
            }
        );
        form.Choice(
            "Water Conditions",
            Game.WaterCondition,
            condition =>
            {
                Game.WaterCondition = condition;
                place.WaterConditions?.EnableSettings(condition);
            }
        );
        if (form.Button("Move Secret Hotspot"))
            MoveSecretHotspot();
        DrawUnderwaterEffects(form);
        console.Link(
            "Gameplay Content Hierarchy",
            () => SceneBrowser.DesignConsoleBrowseSceneObjectsScreen("Game Content", place.GameplayContent)
        );
    }

    void DrawUnderwaterEffects(Form form)
    {
        // The toggles write by reference into this shared instance, so a choice outlasts the page.
        var tuning = GameplayConfigurationConstants.Instance;
        if (form.Toggle("Show underwater vignette", ref tuning.ShowVignette))
            UpdateEffect<VignetteAndChromaticAberration>(tuning.ShowVignette);
        if (form.Toggle("Show underwater depth of field", ref tuning.ShowDOF))
            UpdateEffect<DepthOfField>(tuning.ShowDOF);
        if (form.Toggle("Show underwater blur", ref tuning.ShowBlur))
            UpdateEffect<Blur>(tuning.ShowBlur);
        // One toggle governs two effects, so both have to be updated together whenever it changes.
        if (!form.Toggle("Show underwater twirl and vortex", ref tuning.ShowTwirlAndVortex))
            return;
        UpdateEffect<Twirl>(tuning.ShowTwirlAndVortex);
        UpdateEffect<Vortex>(tuning.ShowTwirlAndVortex);
    }

    /// <summary>Moves the secret hotspot to where it lies on a random day.</summary>
    void MoveSecretHotspot()
    {
        var hotspots = lake.Hotspots;
        // No day above 28 is drawn, so the date is valid in every month, February included. The
        // draws happen before `SetSecretHotspot` saves and reseeds the global random state, so
        // another press draws another day.
        hotspots.SetSecretHotspot(new DateTime(GlobalRandom.Range(1, 9999), GlobalRandom.Range(1, 12), GlobalRandom.Range(1, 28)));
        hotspots.ShowSecretHotspotMarker();
        // `ShowSecretHotspotMarker` returns early when a marker already exists, which would leave
        // it at the old spot, so it is moved here. Without a marker, as before the player has
        // discovered the hotspot, nothing is moved.
        hotspots.ActiveSecretHotspotMarker?.Transform.Position = place.LakeCastArea.SecretHotspot;
    }

    DesignConsoleScreen WindScreen()
    {
        // Gathered once when the page is made, not on each draw; inactive winds are included so
        // that they can be tuned too.
        var winds = place.GameplayContent.GetAllBelow<WindSettings>(includeInactive: true).ToList();
        return ScreenOfThisScene(
            "Wind",
            (form, _) =>
            {
                if (form.Button("View vertex colors"))
                    place.Camera3D.ShowsVertexColours = true;
                if (form.Button("Hide vertex colors"))
                    place.Camera3D.ShowsVertexColours = false;
                foreach (var wind in winds)
                {
                    form.Text(wind.Name);
                    // The index of each letter is the element of the vector it edits: the slider
                    // "Z" has axis 2 and replaces only element 2 of `Strength`.
                    foreach (var (axis, name) in "XYZW".Index())
                        form.Slider(
                            $"{name}",
                            wind.Strength[axis],
                            -1,
                            1,
                            moved =>
                            {
                                wind.Strength = wind.Strength.WithElement(axis, moved);
                                wind.ResetStrength();
                            }
                        );
                }
            }
        );
    }

    DesignConsoleScreen FishBucketScreen()
    {
        // The shark is offered even where the location doesn't list it, and `Distinct` keeps it
        // from showing twice where it does. The array stays fixed, so `chosen` remains a valid
        // index.
        string[] ids = [.. Game.Location.GetFishInLocation().Append(FishDatabase.SharkID).Distinct()];
        // These locals are captured by the draw callback, which is how the picks survive from one
        // draw to the next.
        var (chosen, level, scale) = (0, FishSize.Level.Medium, .5f);
        return ScreenOfThisScene(
            "Fish Bucket",
            (form, console) =>
            {
                form.Choice("ID", ref chosen, ids);
                form.Choice("Size", level, picked => level = picked);
                form.Slider("Scale", ref scale, 0, 1);
                // The catch needs the active overlay to belong to this lake. With no overlay at
                // all the comparison also fails, and the text is shown instead of the button.
                if (Overlay.ActiveOverlay.OrNull()?.Owner != lake || StaticDialog.ActiveStaticDialog.Exists())
                    form.Text("Close what lies over the lake to catch this fish.");
                else if (form.Button("Catch This Fish Now"))
                {
                    console.CloseConsole();
                    CatchNow(lake, VeveduZoz.Instance.Fish.Get(ids[chosen])!, new FishSize(level, scale));
                }
                if (form.Button("Make Sharks Appear Here"))
                    Game.Lake.SharkLocation = Game.Location.OrderOnLake;
            }
        );
    }

    /// <summary>Shows this fish as caught. What the current phase had in the water, or had put off, ends.</summary>
    public static void CatchNow(LakeController lake, Fish species, FishSize size)
    {
        var phases = lake.Input;
        phases.CurrentPhase?.Lure.OrNull()?.Object.Destroy();
        var swimming = Stage(lake, species, size);
        (swimming.Transform.LocalScale, swimming.MouthBitePercent) = (Vector3.One, 1);
        swimming.Object.Add(new RotateFishOnLine { Frequency = .5f, Magnitude = 20 });
        swimming.Object.Add(new RotateFishOnLine { Frequency = .7f, Magnitude = 30 });
        phases.SwitchToPhase<FishCaughtPhase>(caught => caught.SetFish(swimming.Object.Require<FishFightBehavior>()), reset: true);
        lake.SlowMotion.SetSlowMotion(1, 0);
        lake.Findicator.Hide();
        // Books only after the switch, which is what hands the phase its fish.
        phases.Get<FishCaughtPhase>()!.Book();
    }

    /// <summary>Hooks this fish, `distance` metres out. False while the lure is still being modelled.</summary>
    public static bool HookNow(LakeController lake, Fish species, FishSize size, float distance)
    {
        var (game, phases) = (lake.Game, lake.Input);
        SceneObject? thrown = null;
        game.Player.SelectedLure!.LoadPrefab(template => thrown = template?.Clone());
        // Succeeds only if the callback ran before `LoadPrefab` returned. Giving up here, before
        // the old lure and the fish are touched, leaves the outing as it was.
        if (thrown == null)
            return false;
        phases.CurrentPhase?.Lure.OrNull()?.Object.Destroy();
        var swimming = Stage(lake, species, size);
        var cast = lake.LakeCastArea.GetCastResult(0, distance, game.Player.SelectedRod!);
        var lure = thrown.Require<LureBehavior>();
        (lure.OriginalLure, lure.CurrentGame) = (game.Player.SelectedLure, game);
        (lure.CastResult, lure.AttachedLine) = (cast, lake.FishingLine);
        thrown.Transform.Position = cast.Location with { Y = -1.5f };
        lake.GameplayContent.Add(thrown);
        // The line is led through cast, water and, further down, hooked in the order of a real
        // cast, but without waiting.
        lake.FishingLine.Cast(cast);
        lake.FishingLine.HitWater();
        phases.LureCreated(lure);
        // Has to follow `Stage`, whose `DepopulateLake` would otherwise clear what is added here.
        new FishPopulator(game).PopulateLake(lake.LakeCastArea, lake.Boat.Transform.Position, lure);
        swimming.SetActiveLure(lure);
        swimming.SetLake(lake.LakeCastArea, game);
        game.StartFishing(cast);
        // For a cast at (2, 0, 30) the lure lies at (2, -1.5, 30) and the camera at (2, -1.2, 27):
        // slightly higher, and 3 back along Z.
        lake.Camera3D.Transform.Position = cast.Location with { Y = -1.2f } - Vector3.UnitZ * 3;
        lake.Camera3D.Transform.Rotation = Quaternion.Identity;
        lake.FishingLine.Hooked();
        phases.SwitchToPhase<FightingPhase>(fight => fight.StartFight(swimming, goodHook: true), reset: true);
        return true;
    }

    /// <summary>Puts this fish into the water in place of all others.</summary>
    static FishSwimBehavior Stage(LakeController lake, Fish species, FishSize size)
    {
        // Loaded synchronously because the next line clones `Prefab` at once and takes it to be
        // there.
        species.LoadPrefab(null, asynchronous: false);
        var swimming = species.Prefab!.Clone().Require<FishSwimBehavior>();
        swimming.SetFishEntry(new FishEntry(species, size));
        lake.Input.CurrentPhase?.CancelInvoke();
        // Empties the water before the new fish is added, or that fish would be removed as well.
        lake.Input.Get<CastLinePhase>()!.DepopulateLake();
        lake.LakeCastArea.PopulationArea!.Object.Add(swimming.Object);
        lake.Status.HideWelcome();
        return swimming;
    }
}
