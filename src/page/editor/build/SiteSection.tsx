import { BUILD_RANGES } from '../../../core/construction/buildSettings.ts';
import {
  DOCK_RISE_M,
  defaultFloorRise,
  type GroundLevels,
} from '../../../core/construction/ground/groundLevels.ts';
import { SOILS } from '../../../core/construction/siteLoads.ts';
import type { SoilId } from '../../../core/records.ts';
import { cityFrostMt } from '../../../core/room/buildCity.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { BuildNumber } from './BuildNumber.tsx';
import type { BuildPart } from './buildPart.ts';

interface SiteProps {
  part: BuildPart;
  levels: GroundLevels;
}

/** How high the floor lies, and what the foundations stand in. */
export function SiteSection({ part, levels }: SiteProps) {
  const { build, set } = part;
  const { depth, depthBy, frost } = levels;
  const { bearingDepthM = Number.NaN } = build;
  const isDepthManual = depthBy === 'manual';
  const isSurveyed = bearingDepthM > 0;
  const df = numFixed(frost);
  return (
    <FieldSection title={translate('build.site')}>
      <RiseField part={part} levels={levels} />
      <FieldStack>
        <SelectField
          label={translate('build.soil')}
          value={levels.soil}
          onChange={(soil) => set({ soil })}
          options={(Object.keys(SOILS) as SoilId[]).map((id) => ({
            value: id,
            title: translate(`build.soil.${id}`),
          }))}
        />
      </FieldStack>
      <FrostField part={part} />
      <NumberField
        label={translate('build.depth')}
        unit="м"
        hint={translate('build.depthHint')}
        range={BUILD_RANGES.foundationDepthM}
        emptyValue={Number.NaN}
        value={depth}
        auto={!isDepthManual}
        onAuto={() => set({ foundationDepthM: undefined })}
        onChange={(value) => set({ foundationDepthM: value > 0 ? value : undefined })}
        note={
          isDepthManual ? (
            <LinkButton onClick={() => set({ foundationDepthM: undefined })}>
              {translate('build.byCalcDepth')}
            </LinkButton>
          ) : (
            frost !== undefined && translate('build.frost', { df })
          )
        }
      />
      <NumberField
        label={translate('build.bearingLayer')}
        unit="м"
        hint={translate('build.bearingLayerHint')}
        range={BUILD_RANGES.bearingDepthM}
        emptyValue={Number.NaN}
        value={bearingDepthM}
        onChange={(value) => set({ bearingDepthM: value > 0 ? value : undefined })}
      />
      <BuildNumber
        part={part}
        name="topsoilMm"
        label={translate('build.topsoil')}
        unit="мм"
        hint={translate('build.topsoilHint')}
        emptyValue={0}
      />
      <Note>
        {translate(`build.depthBy.${depthBy}`, { d: numFixed(depth), df })}
        {!isDepthManual && !isSurveyed && ` ${translate('build.noSurvey')}`}
      </Note>
    </FieldSection>
  );
}

function RiseField({ part: { set }, levels }: SiteProps) {
  const { rise, riseManual, plinthTop } = levels;
  const calculated = defaultFloorRise(-plinthTop);
  return (
    <NumberField
      label={translate('build.rise')}
      unit="м"
      hint={translate('build.riseHint')}
      range={BUILD_RANGES.floorRiseM}
      value={rise}
      auto={!riseManual}
      onAuto={() => set({ floorRiseM: undefined })}
      onChange={(value) => set({ floorRiseM: value })}
      note={
        <>
          {riseManual ? (
            <LinkButton onClick={() => set({ floorRiseM: undefined })}>
              {translate('build.byCalc', { v: numFixed(calculated) })}
            </LinkButton>
          ) : (
            translate('build.riseAuto')
          )}
          {rise !== DOCK_RISE_M && (
            <>
              {' · '}
              <LinkButton onClick={() => set({ floorRiseM: DOCK_RISE_M })}>
                {translate('build.riseDock')}
              </LinkButton>
            </>
          )}
        </>
      }
    />
  );
}

function FrostField({ part: { build, set } }: { part: BuildPart }) {
  const { frostMt = Number.NaN } = build;
  const ofCity = cityFrostMt(build.city);
  const isOfCity = frostMt === ofCity;
  const giveBack = () => set({ frostMt: ofCity });
  return (
    <NumberField
      label={translate('build.mt')}
      unit="°C·мес"
      hint={translate('build.mtHint')}
      range={BUILD_RANGES.frostMt}
      emptyValue={Number.NaN}
      value={frostMt}
      auto={isOfCity}
      onAuto={ofCity === undefined ? undefined : giveBack}
      onChange={(value) => set({ frostMt: Number.isNaN(value) ? ofCity : value })}
      note={
        ofCity !== undefined &&
        (isOfCity ? (
          translate('build.mtCity')
        ) : (
          <LinkButton onClick={giveBack}>{translate('build.byCity', { v: numFixed(ofCity, 1) })}</LinkButton>
        ))
      }
    />
  );
}
